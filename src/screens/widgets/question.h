// Asks before something is lost. One question at a time.
#pragma once
#include "engine/ui/ui.h"

class Platform;

class Question : public Tracked {
public:
	Question(Ui& ui, Platform& platform) : _ui(ui), _platform(platform) {}

	void ask(const std::string& text, const std::string& yes, std::function<void()> on_yes);
	void close();
	bool is_open() const { return bool(_layer); }

private:
	Ui&           _ui;
	Platform&     _platform;
	Handle<Layer> _layer;

	void answer(const std::function<void()>& on_yes);
};
