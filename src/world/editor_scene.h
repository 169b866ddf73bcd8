// The workshop in the running game: its key, and what an edit changes at once. Monsters and the avatar's gear hear of new
// content by themselves.
#pragma once
#include "screens/editor/editor.h"

struct Stage;

class EditorScene : public Tracked {
public:
	explicit EditorScene(Stage& stage);

private:
	Editor _editor;
};
