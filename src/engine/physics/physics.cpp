#include "engine/physics/physics.h"

#include "engine/physics/solid.h"

#include <algorithm>
#include <unordered_map>

// Why there is no physics library here: all bodies are upright and only walkers move, which takes little geometry. For the
// busy step of physics_bench (28 bodies, 1,000 shapes) Bullet's contact tests took 570 µs; this takes 34, counts in
// doubles, and the browser build needs one library less.
namespace {

constexpr double CELL     = 4;     // m; the flat grid in which solids are found
constexpr int    MANY     = 64;    // cells: a solid that covers more isn't listed in them, and every search looks at it
constexpr double SKIN     = 1e-4;  // m; overlaps up to here count as touching
constexpr double EASE     = 0.07;  // m: a body that was already stuck in a solid is pushed out by so much in each slide, and not at once
constexpr int    PUSHES   = 10;
const double     CARRIES  = std::cos(radians(Physics::FLOOR_MAX));
const Vec3       UP{0, 1, 0};

struct Body;

struct Piece {
	Solid solid;
	Body* body = nullptr;
	std::shared_ptr<const GroundHeights> ground;  // the heights, for a piece of ground; `solid` then holds only its middle and its box
	int      x0 = 0, x1 = -1, z0 = 0, z1 = -1;    // the cells of the grid in which the piece is listed
	bool     wide = false;
	mutable unsigned asked = 0;                   // number of the last search that has found it, so that each search meets it only once
};

struct Body {
	BodyId id;
	bool   still = true;
	bool   on    = true;
	void*  owner = nullptr;
	Mat4   place{1};
	Walker walker;
	std::vector<Collider>               colliders;
	std::vector<std::unique_ptr<Piece>> pieces;
};

Pill pill_of(const Walker& w) {
	double half = w.height / 2 - w.radius;
	return half > 0 ? Pill{w.at, half, w.radius} : Pill{w.at, 0, w.height / 2};
}

bool meet(const Bounds& a, const Bounds& b) {
	return a.low.x <= b.high.x && b.low.x <= a.high.x && a.low.z <= b.high.z && b.low.z <= a.high.z
	    && a.low.y <= b.high.y && b.low.y <= a.high.y;
}

int cell(double metres) { return static_cast<int>(std::floor(clamp(metres, -4e9, 4e9) / CELL)); }
int64_t key(int x, int z) { return (int64_t(x) << 32) ^ uint32_t(z); }

// Calls `use` for both triangles of each ground cell that the box touches, seen from above.
template <class Use>
void each_triangle(const Piece& piece, const Bounds& area, Use use) {
	const GroundHeights& g = *piece.ground;
	Vec3 first = piece.solid.centre - Vec3{(g.columns - 1) * g.spacing / 2, 0, (g.rows - 1) * g.spacing / 2};
	auto index = [&](double metres, int count) { return static_cast<int>(clamp(std::floor(metres / g.spacing), 0, count - 2)); };
	int x0 = index(area.low.x - first.x, g.columns), x1 = index(area.high.x - first.x, g.columns);
	int z0 = index(area.low.z - first.z, g.rows), z1 = index(area.high.z - first.z, g.rows);
	for (int z = z0; z <= z1; z++)
		for (int x = x0; x <= x1; x++) {
			auto corner = [&](int i, int j) { return first + Vec3{(x + i) * g.spacing, g.at(x + i, z + j), (z + j) * g.spacing}; };
			Vec3 a = corner(0, 0), b = corner(1, 0), c = corner(0, 1), d = corner(1, 1);
			use(a, b, c);
			use(b, d, c);
		}
}

// One walker's slide: the solids near it, collected once, and how its body meets them.
struct Slide {
	std::vector<const Solid*>& near;
	Pill                       pill;
	Vec3                       velocity;
	bool                       on_floor = false;
	Vec3                       floor_normal{0, 1, 0};

	// The directions in which solids have pushed the body back in this part of its way. When two of them oppose each
	// other, the body stands still.
	Vec3   held_from{0};
	double held_slope = 0;

	Touch at(const Solid& solid, const Vec3& where) const { return touch(solid, {where, pill.half, pill.radius}); }

	// Can the body stand on this solid? When its round foot is driven into an edge, the angle between them gets flatter
	// than it was at the first touch. The first touch decides: else a running body could climb high steps.
	bool carries(const Solid& solid, const Touch& now, const Vec3& from) const {
		if (now.away.y < CARRIES) return false;
		if (solid.kind == Solid::Triangle) return true;
		Touch before = at(solid, from);
		if (before.away.y >= CARRIES || from == pill.at) return true;
		double apart = 0, inside = 1;
		for (int i = 0; i < 14 && before.gap > SKIN; i++) {
			double middle = (apart + inside) / 2;
			Touch  then   = at(solid, blend(from, pill.at, middle));
			if (then.gap > 0) {
				apart  = middle;
				before = then;
			} else {
				inside = middle;
			}
		}
		return before.away.y >= CARRIES - 1e-4;
	}

	void stand(const Vec3& normal) {
		if (velocity.y > 0) return;
		on_floor     = true;
		floor_normal = normal;
		velocity.y   = 0;
	}

	// Each solid pushes in only one direction: floors up, walls and steep slopes sideways, ceilings down. So nobody creeps
	// down a slope or climbs a wall, and two solids never push against each other.
	double push(const Solid& solid, const Touch& t, const Vec3& from, double most) {
		double depth = std::min(-t.gap, most);
		double flat  = std::hypot(t.away.x, t.away.z);
		if (carries(solid, t, from)) {
			pill.at.y += depth / t.away.y;
			stand(t.away);
			return depth;
		}
		bool low_beam = t.away.y < 0 && !(on_floor && flat > 0.3);
		if (low_beam || flat < 0.1) {
			pill.at += t.away * depth;
			double into = glm::dot(velocity, t.away);
			if (into < 0) velocity -= t.away * into;
			return depth;
		}
		Vec3 aside = Vec3{t.away.x, 0, t.away.z} / flat;
		if (glm::dot(aside, held_from) < -0.1 && std::max(held_slope, t.away.y) > 0.1) {
			pill.at.y += depth / std::max(held_slope, t.away.y);  // wedged between two slopes too steep to stand on
			stand(UP);
			return depth;
		}
		if (t.away.y >= held_slope || held_from == Vec3{0}) {
			held_from  = aside;
			held_slope = std::max(0.0, t.away.y);
		}
		pill.at += aside * (depth / flat);
		double into = glm::dot(velocity, aside);
		if (into < 0) velocity -= aside * into;
		return depth;
	}

	// Pushes the body out along its deepest contact, a few times. An overlap that this very move has caused is undone
	// completely, an older one little by little.
	void push_out(const Vec3& from) {
		double left = EASE + 3 * glm::length(pill.at - from);
		held_from = Vec3{0};
		held_slope = 0;
		for (int i = 0; i < PUSHES && left > 0; i++) {
			const Solid* worst = nullptr;
			Touch        deepest{-SKIN};
			for (const Solid* solid : near) {
				Touch t = at(*solid, pill.at);
				if (t.gap < deepest.gap) {
					deepest = t;
					worst   = solid;
				}
			}
			if (!worst) return;
			left -= push(*worst, deepest, from, left);
		}
	}

	bool blocked(const Vec3& where, const Vec3& way) const {
		return std::any_of(near.begin(), near.end(), [&](const Solid* solid) {
			Touch t = at(*solid, where);
			return t.gap < 0 && glm::dot(t.away, way) < -0.1;
		});
	}

	// Lowers the body onto the floor if there is one within `reach`. Its round foot may slip a little sideways over the
	// edge of a step. Between two edges or slopes it stays where it is.
	void drop(double reach) {
		Vec3   where = pill.at;
		double slips  = pill.radius * 0.25;
		for (int i = 0; i < 24; i++) {
			double least = 1e9;
			Touch  nearest;
			for (const Solid* solid : near) {
				Touch t = at(*solid, where);
				if (t.away.y < 0.01 || t.gap > 1e8) continue;
				double way = std::max(0.0, t.gap) / t.away.y;  // the body can fall at least this far before it touches the solid, because solids are convex
				if (way >= least) continue;
				least   = way;
				nearest = t;
			}
			if (pill.at.y - where.y + least > reach) return;
			where.y -= least;
			if (least > SKIN / 2) continue;
			if (nearest.away.y >= CARRIES) {
				pill.at = where;
				return stand(nearest.away);
			}
			double flat  = std::hypot(nearest.away.x, nearest.away.z);
			Vec3   aside = Vec3{nearest.away.x, 0, nearest.away.z} / flat;
			double slip  = pill.radius * (1 - flat) + SKIN;
			slips -= slip;
			where += aside * slip;
			if (blocked(where, aside)) return stand(UP);
			if (slips < 0) return;
		}
	}
};

}  // namespace

struct Physics::World {
	std::unordered_map<unsigned, std::unique_ptr<Body>>   bodies;  // looked up, never walked
	std::unordered_map<int64_t, std::vector<const Piece*>> cells;
	std::vector<const Piece*> wide;
	unsigned                  next   = 1;
	mutable unsigned          search = 0;

	std::vector<const Solid*> near;       // kept between slides, so that no memory must be asked for each time
	std::vector<Solid>        triangles;

	Body* find(BodyId id) const {
		auto it = bodies.find(static_cast<unsigned>(id));
		return it == bodies.end() ? nullptr : it->second.get();
	}

	Body& add(bool still, void* owner) {
		auto  id   = BodyId{next++};
		auto& body = bodies[static_cast<unsigned>(id)] = std::make_unique<Body>();
		body->id    = id;
		body->still = still;
		body->owner = owner;
		return *body;
	}

	template <class Use>
	void each_cell(const Piece& p, Use use) {
		for (int x = p.x0; x <= p.x1; x++)
			for (int z = p.z0; z <= p.z1; z++) use(key(x, z));
	}

	void take_out(Piece& p) {
		auto drop_from = [&](std::vector<const Piece*>& list) { list.erase(std::find(list.begin(), list.end(), &p)); };
		if (p.wide) drop_from(wide);
		else each_cell(p, [&](int64_t at) {
			auto cell = cells.find(at);
			drop_from(cell->second);
			if (cell->second.empty()) cells.erase(cell);
		});
		p.wide = false;
		p.x1   = p.x0 - 1;
	}

	void put_in(Piece& p) {
		const Bounds& b = p.solid.bounds;
		int x0 = cell(b.low.x), x1 = cell(b.high.x), z0 = cell(b.low.z), z1 = cell(b.high.z);
		bool wide_now = (int64_t(x1) - x0 + 1) * (int64_t(z1) - z0 + 1) > MANY;
		if (wide_now ? p.wide : !p.wide && x0 == p.x0 && x1 == p.x1 && z0 == p.z0 && z1 == p.z1) return;
		take_out(p);
		p.wide = wide_now;
		if (wide_now) {
			wide.push_back(&p);
			return;
		}
		p.x0 = x0, p.x1 = x1, p.z0 = z0, p.z1 = z1;
		each_cell(p, [&](int64_t at) { cells[at].push_back(&p); });
	}

	void clear(Body& body) {
		for (auto& piece : body.pieces) take_out(*piece);
		body.pieces.clear();
	}

	void shape(Body& body) {
		if (!body.on) return clear(body);
		size_t count = body.still ? body.colliders.size() : 1;
		while (body.pieces.size() > count) {
			take_out(*body.pieces.back());
			body.pieces.pop_back();
		}
		while (body.pieces.size() < count) body.pieces.emplace_back(std::make_unique<Piece>())->body = &body;
		for (size_t i = 0; i < count; i++) {
			Piece& piece = *body.pieces[i];
			if (!body.still) walk(body.walker, piece.solid);
			else if (body.colliders[i].heights) lay(body.colliders[i], body.place, piece);
			else piece.solid = place_solid(body.colliders[i], body.place);
			put_in(piece);
		}
	}

	static void walk(const Walker& w, Solid& solid) {
		Pill pill    = pill_of(w);
		Vec3 reach{pill.radius, pill.half + pill.radius, pill.radius};
		solid.kind   = Solid::Capsule;
		solid.centre = pill.at;
		solid.half   = {pill.radius, pill.half, 0};
		solid.bounds = {pill.at - reach, pill.at + reach};
	}

	static void lay(const Collider& c, const Mat4& place, Piece& piece) {
		const GroundHeights& g = *c.heights;
		piece.ground       = c.heights;
		piece.solid.centre = Vec3{place * Vec4{c.at, 1}};
		float low = 0, high = 0;
		if (!g.metres.empty()) {
			auto [least, most] = std::minmax_element(g.metres.begin(), g.metres.end());
			low = *least, high = *most;
		}
		Vec3 half{(g.columns - 1) * g.spacing / 2, 0, (g.rows - 1) * g.spacing / 2};
		// The ground's box reaches 100 m down: a body that has sunk below the ground must still find it above its head.
		piece.solid.bounds = {piece.solid.centre - half + UP * (low - 100.0), piece.solid.centre + half + UP * double(high)};
	}

	// Calls `use` once for every piece of another body in that box, in the order in which the bodies were added.
	template <class Use>
	void each_piece(const Bounds& area, Use use) const {
		search++;
		auto look = [&](const std::vector<const Piece*>& list) {
			for (const Piece* p : list) {
				if (p->asked == search || !meet(p->solid.bounds, area)) continue;
				p->asked = search;
				use(*p);
			}
		};
		look(wide);
		for (int x = cell(area.low.x); x <= cell(area.high.x); x++)
			for (int z = cell(area.low.z); z <= cell(area.high.z); z++)
				if (auto it = cells.find(key(x, z)); it != cells.end()) look(it->second);
	}

	void gather(const Body& self, const Bounds& area) {
		near.clear();
		triangles.clear();
		each_piece(area, [&](const Piece& p) {
			if (p.body == &self) return;
			if (!p.ground) near.push_back(&p.solid);
			else each_triangle(p, area, [&](const Vec3& a, const Vec3& b, const Vec3& c) { triangles.push_back(triangle(a, b, c)); });
		});
		for (const Solid& t : triangles) near.push_back(&t);
	}
};

Physics::Physics() : _world(std::make_unique<World>()) {}
Physics::~Physics() = default;

BodyId Physics::add_static(std::vector<Collider> colliders, const Mat4& place, void* owner) {
	Body& body     = _world->add(true, owner);
	body.colliders = std::move(colliders);
	body.place     = place;
	_world->shape(body);
	return body.id;
}

BodyId Physics::add_walker(double height, double radius, const Vec3& at, void* owner) {
	Body& body  = _world->add(false, owner);
	body.walker = {at, Vec3{0}, height, radius};
	_world->shape(body);
	return body.id;
}

void Physics::remove(BodyId id) {
	Body* body = _world->find(id);
	if (!body) return;
	_world->clear(*body);
	_world->bodies.erase(static_cast<unsigned>(id));
}

void Physics::set_colliders(BodyId id, std::vector<Collider> colliders) {
	Body* body = _world->find(id);
	if (!body || !body->still) return;
	_world->clear(*body);
	body->colliders = std::move(colliders);
	_world->shape(*body);
}

void Physics::place(BodyId id, const Mat4& world) {
	Body* body = _world->find(id);
	if (!body) return;
	body->place     = world;
	body->walker.at = Vec3{world[3]};
	_world->shape(*body);
}

void Physics::enable(BodyId id, bool on) {
	Body* body = _world->find(id);
	if (!body || body->on == on) return;
	body->on = on;
	_world->shape(*body);
}

int Physics::count() const { return static_cast<int>(_world->bodies.size()); }

Walker& Physics::walker(BodyId id) { return _world->find(id)->walker; }

void Physics::slide(BodyId id, double step, double floor_snap) {
	Body* body = _world->find(id);
	if (!body || body->still || step <= 0) return;
	Walker& w   = body->walker;
	Vec3    way = w.velocity * step;
	if (!body->on) {
		w.at += way;
		w.on_floor = false;
		return;
	}

	bool   stood = w.on_floor && w.velocity.y <= 0;
	double reach = stood ? floor_snap : 0;
	Pill   pill  = pill_of(w);
	Vec3   size{pill.radius, pill.half + pill.radius, pill.radius};
	Vec3   room = size * 1.5 + Vec3{glm::length(way)};  // room on all sides, because walls may turn the body in any direction
	Bounds area{w.at - room - UP * reach, w.at + room};
	_world->gather(*body, area);

	Slide slide{_world->near, pill, w.velocity};
	int   parts = static_cast<int>(clamp(std::ceil(glm::length(way) / (pill.radius * 0.5)), 1, 64));
	for (int i = 0; i < parts; i++) {
		Vec3 from = slide.pill.at;
		slide.pill.at += slide.velocity * (step / parts);
		slide.push_out(from);
	}
	if (slide.velocity.y <= 0) slide.drop(std::max(reach, 2 * SKIN));

	w.at           = slide.pill.at;
	w.velocity     = slide.velocity;
	w.on_floor     = slide.on_floor;
	w.floor_normal = slide.floor_normal;
	_world->shape(*body);
}

std::optional<RayHit> Physics::ray(const Vec3& from, const Vec3& to, const std::vector<BodyId>& except, double narrow) const {
	Pierce      best;
	const Body* met = nullptr;
	Bounds      area{glm::min(from, to), glm::max(from, to)};
	auto take = [&](const Solid& solid, const Body* body) {
		Pierce hit = pierce(solid, from, to);
		if (hit.share > 1 || hit.share >= best.share) return;
		best = hit;
		met  = body;
	};
	_world->each_piece(area, [&](const Piece& p) {
		if (std::find(except.begin(), except.end(), p.body->id) != except.end()) return;
		if (!p.ground && 2 * std::max(p.solid.half.x, p.solid.half.z) < narrow) return;
		if (!p.ground) take(p.solid, p.body);
		else each_triangle(p, area, [&](const Vec3& a, const Vec3& b, const Vec3& c) { take(triangle(a, b, c), p.body); });
	});
	if (!met) return std::nullopt;
	return RayHit{met->id, met->owner, blend(from, to, best.share), best.normal, best.share * glm::length(to - from)};
}
