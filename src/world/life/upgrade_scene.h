// The smith's hammer: what one hears, and what becomes of the copy.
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
