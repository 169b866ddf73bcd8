// One row of a window on the screen. Its content can change without making a new element, so the focus and a pressed
// pointer stay on it.
#pragma once
#include "engine/ui/widgets.h"
#include "models/items/icons.h"
#include "screens/menu/page.h"

// A row as a button: its text wraps, with a picture in front and a value at the right end. A row that only informs looks
// like plain text.
class RowButton : public Button {
public:
	RowButton(Element* parent, const std::string& name);

	void show(const Page::Row& row, Icons::Picture picture, double least_height);
	bool useful() const { return focusable && !disabled; }  // can the focus stop here?

protected:
	double content_width() const override;
	double content_height(double width) const override;
	void   arrange() override;
	void   paint(Painter& painter) override;

private:
	Page::Row::State              _state = Page::Row::Ready;
	std::string                   _value;
	std::optional<Colour>         _colour;
	std::vector<std::string_view> _lines;  // the lines of `text`, as they were laid out
	const char*                   _text_at = nullptr;

	Sides  margin() const;
	double picture_room() const;             // with the gap behind it
	double value_room(double width) const;   // px for the value beside the text; 0: it goes below, because the text would get too little room
	double text_room(double width) const;
	void   wrap(double width, std::vector<std::string_view>& lines) const;
	bool   begins_paragraph(std::string_view line) const;  // one of `text`
	double indent(std::string_view line) const;
};

// What the window's panel does for its rows.
struct RowHelp {
	std::function<Icons::Picture(const Page::Row&)>     picture;
	std::function<void(const Page::Row&, int born)>     press;
	std::function<void(bool held)>                      hold;
	int    presses      = 0;  // so many times the player has pressed something, with whatever hand
	double least_height = 36;
};

class RowLine : public Row {
public:
	RowLine(Element* parent, const RowHelp& help);

	void       show(const Page::Row& row);
	RowButton& main() const { return *_buttons.front(); }
	// The thing that it shows, or else its text: as long as that stays the same, so does what a press does.
	const std::string& about() const { return about(_row); }

private:
	const RowHelp&          _help;
	Page::Row               _row;
	std::vector<RowButton*> _buttons;   // the row itself, then what stands beside it
	int                     _born = 0;  // at which press the row got its present content

	static const std::string& about(const Page::Row& row) { return row.item.empty() ? row.text : row.item; }
	const Page::Row& part(size_t number) const { return number == 0 ? _row : _row.beside[number - 1]; }
};
