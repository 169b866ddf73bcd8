// Elements that people read, press and write in.
#pragma once
#include "core/signal.h"
#include "engine/scene/texture.h"
#include "engine/ui/boxes.h"

using TexturePtr = std::shared_ptr<const Texture>;

class Label : public Element {
public:
	explicit Label(Element* parent, std::string text = "");  // as the theme has it
	Label(Element* parent, std::string text, const TextStyle& style);
	Live<std::string> text;  // plain text, never markup
	Live<TextStyle>   style;

protected:
	double content_width() const override;
	double content_height(double width) const override;
	void   arrange() override;
	void   paint(Painter& painter) override;

private:
	std::vector<std::string_view> _lines;  // of `text`, as it was when it was arranged
	const char* _text_at = nullptr;
};

// Calls its handler when the pointer was pressed and released on it. The handler may remove the button, its list or the
// whole screen.
class Button : public Element {
public:
	explicit Button(Element* parent, std::string text = "", std::function<void()> on_press = {});
	Button(Element* parent, std::string text, std::function<void()> on_press, const ButtonStyle& style);
	Live<std::string> text;
	Live<ButtonStyle> style;
	Live<TexturePtr>  icon{*this, nullptr};  // before the text
	Live<Vec2>        icon_size{*this, {0, 0}};  // 0: the picture's own
	bool              disabled = false;
	Signal<>          pressed, down, up;     // down and up: for buttons that are held
	void              press();               // does the same as a click

protected:
	double content_width() const override;
	double content_height(double width) const override;
	void   arrange() override;
	void   paint(Painter& painter) override;
	bool   hear(const Event& event) override;

private:
	int  _pointer = NO_POINTER;  // the pointer that is pressed on it
	bool _inside  = false;
	bool hovered() const;
	void fire();
	Vec2 icon_space() const;     // with the gap behind it
};

// A rectangle of one colour.
class Fill : public Element {
public:
	Fill(Element* parent, const Colour& colour, Vec2 min_size = {0, 0});
	Colour colour;

protected:
	void paint(Painter& painter) override;
};

class Image : public Element {
public:
	enum Mode { Fit, Cover };  // whole picture visible; whole element covered
	Image(Element* parent, TexturePtr picture, Vec2 min_size = {0, 0}, Mode mode = Fit);
	TexturePtr picture;
	Mode       mode;
	bool       smooth = true;  // off for pixel art: each of its pixels stays a square

protected:
	void paint(Painter& painter) override;
};

class Bar : public Element {
public:
	explicit Bar(Element* parent, double height = 16);
	Bar(Element* parent, double height, const BarStyle& style);
	double   value = 0;  // 0..1
	BarStyle style;

protected:
	void arrange() override;  // children, such as its text, fill it
	void paint(Painter& painter) override;
};

// A field to write in, with one line or several. `text` is what has been written; a Korean syllable that is still being
// put together is in composition().
class Field : public Element {
public:
	explicit Field(Element* parent, std::string placeholder = "", int max_length = 0);  // characters, 0: any number
	Live<std::string> text;
	Live<int>         rows{*this, 1};     // with more than one, the text wraps, the field grows with it, and Enter starts a new line
	std::string       placeholder;
	int               max_length;
	FieldStyle        style;
	std::string       by_pad;             // the letters that a gamepad can write here, "" for none; the tooltip tells how it is done
	int               caret = END;        // its place: so many characters are before it
	Signal<>          edited;             // by the player, not by code
	Signal<>          entered;            // the player pressed Enter; an Enter that only finishes a Korean syllable doesn't count
	Signal<>          focused, left;

	static constexpr int END = 1 << 30;   // behind the last character
	const std::string& composition() const { return _composition; }
	std::string        typed() const;     // the text with the unfinished syllable, as the player sees it
	void               select_all();

protected:
	double content_width() const override;
	double content_height(double width) const override;
	void   paint(Painter& painter) override;
	bool   hear(const Event& event) override;
	void   focus_changed(bool has) override;

private:
	std::string _composition;
	int         _chosen_from = -1;  // the other end of the selection, -1 for none
	bool        _turning     = false;  // a gamepad turns the last letter
	double      _scrolled    = 0;   // pixels that a long text has moved to the left

	using Lines = std::vector<std::string_view>;
	int  caret_now() const;
	void land();                    // turns the unfinished syllable into text
	void compose(const std::string& syllable);
	void write(std::string_view what);
	bool erase(int from, int to);
	bool erase_chosen();
	void move_caret(int to, bool choosing);
	bool hear_key(const Event& event);
	bool hear_pad(PadButton button);
	std::string whole() const;      // the text with the unfinished syllable, even if that makes it too long
	Lines&      lines_of(const std::string& whole, double width) const;
	Vec2        spot_of(const std::string& whole, const Lines& lines, int character) const;
	int         character_at(Vec2 point) const;  // from the text's upper left corner
	double      inner_width() const { return size().x - style.normal.margin.both().x; }
};

// Draws itself: maps, wheels, arcs.
class Canvas : public Element {
public:
	Canvas(Element* parent, std::function<void(Painter&)> draw);
	std::function<void(Painter&)> draw;  // in pixels from our upper left corner

protected:
	void paint(Painter& painter) override;
};
