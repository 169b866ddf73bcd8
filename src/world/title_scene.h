// What covers the world until one plays: the loading screen, the question about the device, and the title. After that a
// saved or a new character begins.
#pragma once
#include "screens/title/loading.h"
#include "screens/title/mode_select.h"
#include "screens/title/title_screen.h"
#include "world/people/tutorial_scene.h"

class  DailyScene;
struct Stage;

class TitleScene : public Tracked {
public:
	TitleScene(Stage& stage, TutorialScene& tutorial, DailyScene& daily) : _stage(stage), _tutorial(tutorial), _daily(daily) {}

	void boot(std::string what, double done);  // what is being built, and how much is done
	void open();                               // call it when the world has been built
	void tick(double seconds);

	bool covers() const { return _loading || _mode || _title; }

private:
	Stage&                         _stage;
	TutorialScene&                 _tutorial;
	DailyScene&                    _daily;
	std::unique_ptr<LoadingScreen> _loading;
	std::unique_ptr<ModeSelect>    _mode;
	std::unique_ptr<TitleScreen>   _title;

	void ask_mode();
	void open_title();
	void play_on(const std::string& slot);
	void begin_new();
};
