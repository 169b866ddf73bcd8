// Enhancing at the smith's: the sounds, and what happens to the item. Also tells the player when gear breaks, and where to
// have it repaired.
#pragma once
#include "core/handle.h"

#include <string>

struct Stage;

class UpgradeScene : public Tracked {
public:
	explicit UpgradeScene(Stage& stage);

private:
	Stage& _stage;

	void strike(const std::string& item);
};
