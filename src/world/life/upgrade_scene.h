// The smith's hammer: what one hears, and what becomes of the copy. What wears out sends one there.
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
