// Asks once, on the very first start: fingers, or keyboard and mouse?
#pragma once
#include "core/signal.h"
#include "engine/ui/ui.h"

class Platform;

class ModeSelect {
public:
	ModeSelect(Ui& ui, Platform& platform);
	~ModeSelect();

	Signal<bool> chosen;  // mobile; the answer is already stored

private:
	Platform& _platform;
	Layer*    _layer;

	void choose(bool mobile);
};
