// Culling and batching: which pieces a frame shows, sorted into instanced draw calls. Walks the scene once for the eye and
// for every shadow map that is due; a group outside of all their frustums is passed over whole.
#pragma once
#include "engine/draw/instance.h"
#include "engine/draw/look.h"
#include "engine/draw/occlusion.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"

#include <array>
#include <optional>

// What a camera or a shadow map sees: a space cut out by planes.
struct Frustum {
	std::array<Vec4, 12> planes;
	int                  count = 0;
	double               least = 0;  // m: pieces with a smaller radius are left out, because nobody would see them

	void add(const Vec4& plane) { planes[static_cast<size_t>(count++)] = plane; }
	bool meets(const Vec3& middle, const Vec3& half) const;
};
Frustum frustum_of(const Mat4& to_clip, bool open_in_front);  // open_in_front: things before the frustum count, too

// m from the camera. What is nearer is drawn with a depth range of its own. With a single range for all, the depths of far
// things would be so coarse that surfaces lying close together flicker into each other.
inline constexpr double NEAR_END = 1.5;

// In which pictures a piece can appear. All entries before FIRST_CASCADE are the camera's picture. The last three
// show whom the player fights through the player's body, see Renderer::Inside::draw_player.
enum Pass { FarPass, NearPass, SkyPass, FoeDepth, PlayerDepth, PlayerPass, FIRST_CASCADE, PASSES = FIRST_CASCADE + 8 };

struct Ball {  // what a lamp reaches
	Vec3   middle;
	double radius;
	bool   indoors;  // it lights nothing wider than that: this would be the ground outside
};

struct Eye {
	Vec3   at{0}, forward{0, 0, -1}, right{1, 0, 0}, up{0, 1, 0};
	double near = 0.07, far = 480;
	double pixels = 500;      // on the screen for a metre at a metre's distance
	Vec2   view{0};           // half the picture's width and height at a metre's distance; 0: seen without perspective
	int    height = 720;      // of the world's picture, px
	double decoration = 1;    // × the distance at which things disappear (Showing::visibility_end)
	double least_shadow = 1.6;  // px: pieces whose radius is smaller on the screen cast no shadow
	double near_reach = 1e9;  // m from the eye: what begins farther away can't reach into the range before NEAR_END
	Vec3   origin{0};         // the place from which those of pieces are counted
	struct Way {              // a line from `at`; what stands in it becomes transparent
		Vec3   to{0};         // 0: nothing does
		double reach = 0;     // m to either side
		double low   = 0;     // what is lower than that hides nobody
	};
	Way    to_player, to_foe;
	double widest = 15;       // m: what reaches farther from its middle stays solid: it is the ground, or a wall that has to stay
	bool   foe_shows = false; // the player's body hides whom they fight
	Frustum frustum;
};

class Gather {
public:
	explicit Gather(Textures& textures) : looks(textures) {}

	UnitMeshes meshes;
	Looks      looks;

	static constexpr uint16_t ANY_LOOK = 0xffff;  // in shadow maps: all standard surfaces cast alike

	struct Bin {  // Pieces that are drawn in one instanced call.
		uint16_t              mesh = 0, look = 0;
		bool                  mirrored = false;
		bool                  lit = false;  // a lamp reaches it: only then its shader looks for lamps
		double                top = -1e9;   // m: the top of its highest piece with a mesh of its own, for sort()
		UnitMeshes::Run       run;              // the only triangles that one can see, where it holds a single piece
		std::vector<Instance> pieces;
		size_t                offset = 0;  // in the frame's buffer, bytes
	};
	struct Transparent {  // a piece or batch that blends with what is behind it, drawn in order of distance
		double   distance;
		int      priority;
		uint16_t mesh, look;
		bool     far, near, sky, lit;
		size_t   first, count;  // in `loose`
	};

	void collect(Scene& scene, const Eye& eye, const Frustum* cascades, int cascade_count, const std::vector<Ball>& lamps);
	void sort();  // transparent things from far to near; solid things so that few pixels are painted twice
	void add_transparent(const MaterialRef& material, double distance, const Instance* pieces, size_t count, UnitMeshes::Id mesh);

	// Where an instance stands, turned to the eye if its material says so. card: squares, which lie on their back.
	void       place(Instance& out, const Mat4& world, const UnitMeshes::Drawn& drawn, const Looks::Worn& worn, bool card) const;
	const Eye& eye() const { return _eye; }

	const std::vector<Bin*>& bins(int pass) const { return _used[pass]; }
	std::vector<Transparent>  transparent;  // sorted
	std::vector<Instance>     loose;
	std::vector<LabelNode*>   labels;
	bool                      reads_depth = false;  // something transparent wants to know how far it is to what is behind it
	bool                      mirrors     = false;  // and something mirrors it

private:
	// A batch made ready: its instances in the world, cell by cell.
	struct Cell {
		size_t first, count;
		Vec3   middle, half;
	};
	struct Field {
		Handle<Node>          node;
		unsigned              revision = 0, moves = 0, version = 0;
		Vec3                  origin{0};
		std::vector<Instance> pieces;
		std::vector<Cell>     cells;
		float                 radius = 0;  // of a single piece, m
		struct Extent {
			glm::vec3 at, reach;  // from the frame's origin; m to either side
		};
		std::vector<Extent>   extents;     // of each piece
	};

	Eye               _eye;
	const Node*       _foe = nullptr;  // who shows through the player's body
	const Frustum*    _cascades = nullptr;
	int               _cascade_count = 0;
	std::vector<Ball> _lamps;

	struct Sight {  // something to draw, and in which pictures it appears
		Node*    node;
		unsigned seen_by;
	};
	std::vector<Sight> _sights;
	Occlusion          _occlusion;

	std::array<std::vector<std::unique_ptr<Bin>>, PASSES> _bins;
	std::array<std::vector<Bin*>, PASSES>                 _used;
	std::array<std::vector<int>, PASSES>                  _table;  // from mesh and look to a bin
	std::unordered_map<const Node*, Field>                _fields;
	unsigned                                              _frame = 0;

	void     walk(Node& node, unsigned seen_by);
	void     lay_occluders();
	bool     is_occluder(const MeshNode& node);
	unsigned still_seen(const Vec3& middle, const Vec3& half, unsigned seen_by) const;
	bool     occluded(const Vec3& middle, const Vec3& half, const MaterialRef& material) const;
	void     add(MeshNode& node, unsigned seen_by);
	void     add(BatchNode& node, unsigned seen_by);
	Field&   field_of(BatchNode& node, const Looks::Worn& worn);
	uint16_t look_in(int pass, const Looks::Worn& worn, double near, double far, uint16_t cutaway) const;
	bool     comes_near(const MeshNode& node) const;
	Frustum  cut_of(int pass, const Cell& cell) const;
	std::optional<UnitMeshes::Run> run_of(const UnitMeshes::Mesh& mesh, const MeshNode& node, int pass) const;
	bool     stands_in(const Eye::Way& way, const Vec3& middle, const Vec3& half) const;
	bool     before_player(const Vec3& middle, const Vec3& half, unsigned seen_by) const;
	bool     lamplit(const Vec3& middle, const Vec3& half) const;
	Bin&     bin(int pass, uint16_t mesh, uint16_t look, bool mirrored);
	unsigned passes_of(const Vec3& middle, const Vec3& half, double near, const Showing& showing, unsigned seen_by) const;
};
