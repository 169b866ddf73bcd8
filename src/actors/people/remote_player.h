// Another player's body: it stands where they do and does what they do, as far as their news tells, a few times a second.
// It decides nothing; their own machine does.
//
//	RemotePlayer (0.9 m above the soles) ─ Avatar (a human), Horse, Crown (name and words hang there)
#pragma once
#include "actors/people/speech_bubble.h"
#include "actors/player/player_limbs.h"
#include "net/peers.h"
#include "net/trail.h"

#include <functional>

class Models;

class RemotePlayer : public Node {
public:
	static constexpr const char* GROUP = "remote_player";

	using Height = std::function<double(double x, double z)>;

	RemotePlayer(Models& models, const Peer& who, Height ground, Height water);

	// their number in the room; also in the node's meta values "peer" and "level", for code that only sees a Node
	const PeerId id;
	int          level() const { return int(number("level", 1)); }

	void take(const Snapshot& news);
	void introduce(const Peer& who);  // what they wear is only noted, until dress()
	void emote(int number);
	void shoot(const Vec3& at);
	void flinch();  // struck: thrown back a little, for a moment
	void say(const std::string& text, double seconds) { _bubble.say(crown, text, seconds); }

	Vec3 facing() const;

	Node& crown;  // moves as the body does, but rises with a rider

	// Dressing a body takes time. So the world asks whether it is needed, and does it when there is time.
	bool wants_dressing() const { return _wanted != _worn; }
	void dress();

	void tick(double seconds);  // each frame; real seconds, because slow motion doesn't slow the other player

private:
	struct Outfit {
		Look look;
		bool rod = false, horse = false;
		bool operator==(const Outfit&) const = default;
	};

	Models&      _models;
	const Height _ground, _water;
	const std::string _own_name;  // the look of their horse follows from it
	PlayerLimbs  _limbs;
	SpeechBubble _bubble;
	Trail        _trail;
	Outfit       _wanted, _worn;
	Handle<Node> _horse;
	MeshNode*    _shot = nullptr;
	Vec3         _shot_to{0};
	double       _emote_left = 0;   // s

	// Their news tells only a few moments of a blow, a bite or a roll. So this body plays each of them from beginning to
	// end, by our own clock.
	Act    _told = Act::None, _doing = Act::None, _next = Act::None;
	double _told_share = 0, _done = 1;  // 0..1
	int    _side = 1;

	double floor(double x, double z) const;
	double length(Act act) const;  // s
	void   move(double seconds);
	void   act(double seconds);
	void   pose(double seconds);
	void   fly(double seconds);  // the shot
};
