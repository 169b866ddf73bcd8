// Building on one's own land: choosing a kind of block, a transparent block where it would go, placing and breaking
// blocks, and ready-made houses.
#pragma once
#include "world/home/plots.h"

struct Stage;

class BuildMode : public Tracked {
public:
	BuildMode(Stage& stage, Plots& plots);

	void tick();           // every frame: the ghost
	void end();            // ends building without a message: the player has died, jumped away, gone to jail or changed character
	std::string label() const;  // the chosen block and its direction: "문 (꾸미기 · 남)"

private:
	struct Target {
		Plots::Here   land;
		Building::Aim aim;
	};
	struct LastHouse {
		std::string land;
		const Building::Blueprint* house = nullptr;
		int   rot = 0;
		Texts keys;
	};

	Stage&       _stage;
	Plots&       _plots;
	int          _pick = 0, _rot = 0;
	LastHouse    _last;             // the ready-made house that can still be taken back
	Handle<Node> _ghost;
	std::string  _ghost_of;

	const Building::BlockKind& kind() const { return Building::kinds()[size_t(_pick)]; }
	std::optional<Target>      target() const;
	Land&                      land(const std::string& id) const;

	void toggle();
	void choose(int pick);
	void turn();
	void place();
	void remove();
	void put_house(const std::string& id);
	void next_house();
	void finish();
};
