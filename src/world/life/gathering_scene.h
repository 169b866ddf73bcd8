// Trees that can be felled and ore that can be mined: some strokes each, and after a while they are back.
#pragma once
#include "engine/scene/bodies.h"
#include "world/use_key.h"

struct Gatherable;
struct Stage;

class GatheringScene : public Tracked {
public:
	explicit GatheringScene(Stage& stage) : _stage(stage) {}

	std::optional<UseOffer> offer() const;
	void                    act();
	void                    tick(double dt);

private:
	struct Worked {
		int    hits = 0;
		double back_at = 0;  // when it comes back, in s of this class's clock; 0: it is there
	};

	Stage&              _stage;
	std::vector<Worked> _worked;  // beside Zones::gatherables
	double              _clock = 0, _wait = 0;

	int  nearest() const;  // -1: none within reach
	void take(const Gatherable& source, Worked& worked);
	void come_back();
};
