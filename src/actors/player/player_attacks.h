// How the player strikes: who is aimed at, when the blow lands, shots, skills, plunges, eating.
// It decides who is hit and when; the world decides what a hit does.
#pragma once
#include "engine/scene/things.h"
#include "rules/character/surroundings.h"
#include "rules/combat/combat.h"

#include <optional>

class PlayerBody;
struct HumanRig;

class PlayerAttacks {
public:
	static constexpr double RANGE     = 3.2;  // m at which other players can be hit; the camera's ray reaches twice as far
	static constexpr double HIT_GRACE = 1.6;  // m that a target may have moved away when the blow lands, and still be hit
	static constexpr double EAT_SEC   = 0.9;

	explicit PlayerAttacks(PlayerBody& body) : _body(body) {}

	Colour trail_color = PLAIN;  // skills set their own colour; the next ordinary attack sets this one again

	// These start the action without asking whether it is allowed now: player_steps does that.
	void swing(bool flip = true);  // no target, no timer: also for chopping wood
	void attack();
	void skill();
	void ultimate();
	void plunge();
	void land(double fall);        // ends a plunge
	void eat() { _eat = EAT_SEC; }
	void drop();                   // breaks off the swing, so that its blow doesn't land: when the player rolls or mounts a horse

	bool ready() const { return _timer <= 0; }
	bool swinging() const { return _swing > 0; }
	bool can_plunge() const;
	double speed_mult() const { return Combat::swing_move_mult(_profile, swinging()); }

	// Who stands where the camera looks.
	Node* aimed_monster(double range) const;
	Node* nearest_monster() const;  // within the weapon's reach
	Node* nearest_remote() const;
	Node* nearest_npc() const;      // the one in front, else the nearest
	bool  open_to(const Node& target) const;  // no wall in between
	std::vector<Handle<Node>> cleave_targets(const Node& primary) const;
	struct Aimed {
		bool  hit = false;
		Node* node = nullptr;
		Vec3  at{0}, normal{0, 1, 0};
	};
	Aimed aim_ray(double length = 6) const;

	static bool   hit_still_valid(double distance, double locked) { return distance <= locked + HIT_GRACE; }
	static double eat_arm_angle(double progress);
	static MeshNode& shot_of(Node& body, const Weapon::Shot& looks);  // the ball that a bow or a staff shoots; each body has one, which is used again

	Act    act() const;
	double act_share() const;

	void fly(double step);        // the shot, and the timers
	void swing_pose(double step);  // and the blow, when it lands
	void eat_pose(double step);
	static void eat_pose(HumanRig& rig, double progress);

private:
	static constexpr Colour PLAIN{0.95, 0.97, 1};

	struct Pending {
		enum Kind { Monster, Shot, Remote, Npc } kind;
		Handle<Node> target;
		double       range;  // m from which the target was chosen; when the blow lands it must still be about as near
		std::vector<Handle<Node>> extras = {};
	};

	PlayerBody& _body;
	double _timer = 0;            // s until the next attack or skill
	double _swing = 0, _length = 0, _share = 0;
	int    _side  = 1;            // successive swings change sides
	Act    _kind  = Act::Swing;   // what the swing is part of
	Weapon::Swing _profile;
	std::optional<Pending> _pending;  // at most one; the next attack replaces it

	MeshNode*    _shot = nullptr;     // one ball, used again and again
	Handle<Node> _shot_at;
	double       _shot_life = 0, _shot_speed = 0;
	double       _eat = 0;

	void face_ahead();
	std::optional<Pending> aim_shot() const;
	std::optional<Pending> aim_blow();  // chooses whom to strike, and turns the player to a monster that attacks from behind
	void strike();
	void shoot(Node& target);
	void hide_shot();
	void push_trail();
	std::vector<Node*> seen(std::string_view group) const;
	Node*              nearest_ahead(std::string_view group, double range) const;
};
