// The other players in the world: their bodies and names, what they say, and the houses on their land. Changes are shown
// one after the other over several frames, so that the game doesn't stutter when many players come at once.
#pragma once
#include "core/handle.h"
#include "net/lines/line.h"
#include "net/look_and_lands.h"

#include <deque>
#include <map>

class LabelNode;
class PetFollower;
class Plots;
class RemotePlayer;
struct Feat;
struct Peer;
struct Stage;

class PeersScene : public Tracked {
public:
	PeersScene(Stage& stage, Plots& plots);

	void tick(double seconds);  // each frame; real seconds

	std::vector<Handle<RemotePlayer>> bodies() const;
	RemotePlayer*                     body(PeerId id) const;  // null: not here yet

private:
	struct Guest {
		Handle<RemotePlayer> body;
		Handle<LabelNode>    name;
		Handle<PetFollower>  pet;
		std::string          species;  // of the pet
	};

	Stage&                  _stage;
	Plots&                  _plots;
	std::map<PeerId, Guest> _guests;
	std::deque<PeerId>      _looks;   // who is to be made or dressed, each once
	std::deque<std::string> _houses;  // lands to be built anew, each once
	double                  _looks_wait = 0, _houses_wait = 0, _quiet = 0;  // s

	void greet(PeerId id);
	void part(PeerId id, const std::string& name);
	void see_to(PeerId id);
	void call_pet(Guest& guest, const std::string& species);
	void watch(PeerId id, const Feat& feat);
	void show_lands(PeerId id, const Lands& lands);  // all that they have; none when they go
};
