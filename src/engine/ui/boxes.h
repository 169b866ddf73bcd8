// Elements that arrange others.
#pragma once
#include "engine/ui/element.h"

// Children one below the other.
class Column : public Element {
public:
	explicit Column(Element* parent, double gap = 8);
	Live<double> gap;
	Live<Align>  align{*this, Align::Start};  // where the group of children stands when there is more room than it needs

protected:
	double content_width() const override;
	double content_height(double width) const override;
	void   arrange() override;
};

// Children side by side.
class Row : public Element {
public:
	explicit Row(Element* parent, double gap = 8);
	Live<double> gap;
	Live<Align>  align{*this, Align::Start};

protected:
	double content_width() const override;
	double content_height(double width) const override;
	void   arrange() override;

private:
	double free_room(double width, int& growers) const;
};

// Cells in rows of `columns`; each column is as wide as its widest cell. A grid that `folds` has columns of equal width,
// and uses fewer of them when there is no room for all.
class Grid : public Element {
public:
	Grid(Element* parent, int columns, Vec2 gap = {8, 8});
	Live<int>  columns;
	Live<Vec2> gap;
	Live<bool> folds{*this, false};

protected:
	double content_width() const override;
	double content_height(double width) const override;
	void   arrange() override;

private:
	int  columns_in(double width) const;
	void measure(double width, std::vector<double>& widths, std::vector<double>& heights) const;
};

// A box with background and border. Its children lie over each other, and each fills it up to the margin. With
// BoxStyle{.margin = 12} it is an invisible margin, through which one can click.
class Panel : public Element {
public:
	explicit Panel(Element* parent);  // a panel with the theme's style
	Panel(Element* parent, const BoxStyle& style);
	Live<BoxStyle> style;

protected:
	double content_width() const override;
	double content_height(double width) const override;
	void   arrange() override;
	void   paint(Painter& painter) override;
};

// Its children stand in the middle at their own size.
class Centre : public Element {
public:
	explicit Centre(Element* parent);

protected:
	double content_width() const override;
	double content_height(double width) const override;
	void   arrange() override;
};

// A column that may be longer than its area: the wheel, a finger or the focus scrolls it. It has no height of its own, so
// give it one.
class Scroll : public Element {
public:
	explicit Scroll(Element* parent, double gap = 8);
	Live<double> gap;

	double full_height(double width) const;    // the height at which nothing needs scrolling
	double offset() const { return _offset; }  // pixels scrolled down
	bool   can_scroll() const { return _content > size().y; }
	void   scroll_to(double offset);           // kept inside the content after the next layout
	bool   scroll_by(double px);               // false when it is at its end already
	void   to_top() { scroll_to(0); }
	double way_to(const Element& inside) const;  // so many px must be scrolled until the element can be seen
	void   show(const Element& inside) { if (const double way = way_to(inside); way != 0) scroll_to(_offset + way); }

protected:
	double content_width() const override;
	void   arrange() override;
	void   paint_over(Painter& painter) override;
	bool   hear(const Event& event) override;

private:
	friend class Ui;
	double _offset = 0, _arranged = 0, _content = 0;  // arranged: the offset at which the children stand until the next layout
	bool   _dragged = false;  // by its bar
};

// Free room in a column or row.
class Gap : public Element {
public:
	Gap(Element* parent, double size);
};

// A layer covers the whole window. Layers with higher numbers are drawn above lower ones; with the same number, the newer
// is above.
namespace Layers {
inline constexpr int UNDER_WATER = 0, HUD = 1, TOUCH = 5, TUTORIAL = 10, TITLE = 50, EDITOR = 50, MODE_SELECT = 60, DUEL = 80,
                     SKILL_BANNER = 80, FANFARE = 82, PERFORMANCE = 90, LOADING = 100;
}

class Layer : public Element {
public:
	Layer(Ui& ui, int order);
	const int order;
	bool      hides_world = false;  // it hides the whole 3D view, which then isn't drawn
	std::shared_ptr<const Theme> own_theme;  // the theme of elements that are added from now on; null: the UI's theme
};
