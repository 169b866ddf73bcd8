// The first minutes of a new character: name page, controls page, then the club and the first errand.
#pragma once
#include "screens/title/tutorial_view.h"

struct Stage;

class TutorialScene : public Tracked {
public:
	explicit TutorialScene(Stage& stage) : _stage(stage) {}

	void start();
	bool covers() const { return _view && _view->is_showing(); }  // a page is up: the body stands still

private:
	Stage&                        _stage;
	std::unique_ptr<TutorialView> _view;

	void name_given(const std::string& text);
	void controls_read();
	void finish();
};
