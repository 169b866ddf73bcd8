// The saved characters. One click continues a game; deleting one takes two.
#pragma once
#include "engine/ui/ui.h"
#include "rules/game.h"

struct SlotStatus;

class SlotList : public Column {
public:
	SlotList(Element* parent, Game& game);

	Signal<std::string> continued;             // the slot. A listener may destroy this list
	Signal<>            new_wanted;            // likewise
	Signal<std::string, bool> deleted;         // the character's name, and whether the file is gone

	void rebuild();
	void look_again();  // reads the files again: another window may have made or deleted a character
	void tick(double seconds);
	bool keep();  // a no to the open question; false: none is open

private:
	Game&       _game;
	std::string _asked;          // the slot that one more press deletes
	double      _asked_for = 0;  // s
	Label*      _question = nullptr;  // while one is open
	std::vector<std::string> _shown;
	std::vector<Button*>     _rows;

	void add_row(const SlotStatus& slot);
	void add_question(const SlotStatus& slot);
	void remove_slot(const SlotStatus& slot);
};
