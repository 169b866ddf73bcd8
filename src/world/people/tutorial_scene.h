// The first minutes of a new character: name page, controls page, then the village chief with a club and the first errand.
#pragma once
#include "screens/title/tutorial_view.h"
#include "world/people/chief_visit.h"

class CreativeScene;
class Practice;
class QuestScene;
struct Stage;

class TutorialScene : public Tracked {
public:
	TutorialScene(Stage& stage, Practice& practice, QuestScene& quests, CreativeScene& creative);

	void start();
	void step_aside(bool yes) { if (_view) _view->step_aside(yes); }  // for an open window
	bool covers() const { return _view && _view->is_showing(); }  // a page is up
	bool holds() const { return _view && !_given; }               // the player can't move before the chief's last line

private:
	Stage&                        _stage;
	Practice&                     _practice;
	QuestScene&                   _quests;
	CreativeScene&                _creative;
	ChiefVisit                    _chief{_stage};
	std::unique_ptr<TutorialView> _view;
	bool                          _given = false;  // club and errand
	bool                          _met   = false;  // the chief has arrived

	void name_given(const std::string& text);
	void controls_read();
	void speak_first();
	void next_line();
	void give();
	void finish();
};
