// The travellers who rest at healing lakes. They appear and disappear together with their lake.
#pragma once
#include "core/handle.h"

class NpcBody;
class Node;
struct MapSite;
struct Stage;

class WandererScene : public Tracked {
public:
	explicit WandererScene(Stage& stage);

	void talk_to(NpcBody& body);

private:
	Stage& _stage;

	void settle(Node& lake, const MapSite& site);
};
