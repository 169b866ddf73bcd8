// Keys that work wherever one stands, as long as no window and no text field takes them.
#pragma once
#include "world/character_session.h"

class HotKeys : public Tracked {
public:
	HotKeys(Stage& stage, CharacterSession& session) : _stage(stage), _session(session) {}

	void listen();  // once the world stands

private:
	Stage&            _stage;
	CharacterSession& _session;

	bool hear(const Event& event);
};
