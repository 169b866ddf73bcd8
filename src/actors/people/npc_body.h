// A villager: strolls round its home, turns to whoever it attends to, walks where the story sends it, and greets
// people by the wrong name. Nothing can hurt it.
#pragma once
#include "actors/people/speech_bubble.h"
#include "core/random.h"
#include "core/signal.h"
#include "engine/scene/bodies.h"
#include "rules/people/persona.h"

#include <optional>

class NpcBody : public StaticBody {
public:
	static constexpr double HEIGHT = 1.8, RADIUS = 0.4;  // m; the origin is the middle

	enum class Posture { Standing, Lying };  // on the back, the head behind

	// `model` is a human body; its soles are put where ours are.
	NpcBody(std::string id, std::string display_name, std::string role, const Persona& persona, std::unique_ptr<Node> model, Posture posture = Posture::Standing);

	const std::string npc_id;    // the id in the content; "wander_cx_cz" for travellers, "fallen_zone" for fallen adventurers
	const std::string npc_name;  // shown
	const std::string role;
	const Persona     persona;
	std::string       label;     // over the head: the name, with a mark for some
	std::string       land;      // a wanderer's land or a fallen adventurer's zone
	Vec3              home{0};
	double            wander_radius = 2.2;  // m
	bool              busy = false;         // doesn't stroll about, and only goes where it is sent

	Signal<> arrived;  // at the end of walk_to, also when the way was blocked

	void live_at(const Vec3& place);  // home from now on
	void walk_to(const Vec3& point, bool new_home = false);
	void look_at(Node& somebody, double seconds = 6);
	void face_toward(const Vec3& point);  // at once
	void say(const std::string& text, double seconds = 4);
	bool talking() const { return _bubble.shown(); }
	std::string_view saying() const { return _bubble.text(); }

	std::string greet(const std::string& player);  // by a new wrong name each time

protected:
	void enter() override;
	void step(double seconds) override;

private:
	struct Limb {
		Node*  pivot;
		double swing;  // against the walk's phase
	};

	Random            _random;
	Vec3              _target{0};
	double            _pause = 0;
	bool              _sent  = false;  // on a walk of the story
	Handle<Node>      _watched;
	double            _watch_left = 0;
	std::vector<Limb> _limbs;
	double            _phase  = 0;
	bool              _moving = false;
	SpeechBubble      _bubble;
	double            _probe_wait = 0, _stuck = 0;
	bool              _probe_hit = false;
	std::optional<double> _floor_y;  // in the world, where it last probed
	int               _episode   = 0;  // how often it has greeted the player: that decides the wrong name

	bool blocked(const Vec3& move);
	void turn_toward(const Vec3& point, double seconds);
	void swing_limbs(double seconds);
	void stroll(double seconds);
	void stop(double pause);
};
