// Covers the window while the world is being built.
#pragma once
#include "engine/ui/ui.h"

class LoadingScreen {
public:
	explicit LoadingScreen(Ui& ui);
	~LoadingScreen();

	void set_step(std::string_view what, double ratio);  // "땅을 빚는 중", 0..1

private:
	Layer* _layer;
	Label* _caption;
	Bar*   _bar;
};
