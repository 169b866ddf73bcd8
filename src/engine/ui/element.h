// What 2D screens are made of: a tree in which each element owns its children; later ones are drawn above earlier ones.
//
//	Layer& layer  = ui.layer(Layers::TITLE);
//	auto&  column = layer.add<Column>(12);
//	column.place  = Place::middle({420, 0});
//	column.add<Label>("모라칸 RPG", GOLDEN);
//	column.add<Button>("만든 사람 보기", [this] { show_credits(); }).min_size = {0, 38};
#pragma once
#include "core/handle.h"
#include "core/rect.h"
#include "engine/input/event.h"
#include "engine/ui/style.h"

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class Element;
class Painter;
class Ui;

// A field of an element that asks for a new layout when it is changed. Use it like the plain value; `->` and `*` reach its
// members.
template <class T>
class Live {
public:
	Live(Element& owner, T value) : _owner(owner), _value(std::move(value)) {}
	Live& operator=(T value);
	Live& operator=(const Live& other) { return *this = other._value; }

	operator const T&() const { return _value; }
	const T& operator*() const { return _value; }
	const T* operator->() const { return &_value; }

private:
	Element& _owner;
	T        _value;
};

// Where an element stands when its parent doesn't arrange its children. An element is never smaller than its content, so
// size 0 means "as large as the content".
struct Place {
	Vec2 anchor{0, 0};   // the point of the parent from which we measure: {0, 0} upper left, {1, 1} lower right
	Vec2 offset{0, 0};   // pixels from there
	Vec2 size{0, 0};     // pixels
	Vec2 stretch{0, 0};  // added to the size: shares of the parent's
	Vec2 hold{0, 0};     // which point of the element is put at that place, 0..1 each way

	bool operator==(const Place&) const = default;

	static Place at(Vec2 offset, Vec2 size = {0, 0}, Vec2 anchor = {0, 0}) { return {anchor, offset, size}; }
	static Place at(const Rect& rect) { return {{0, 0}, rect.at, rect.size}; }
	static Place middle(Vec2 size = {0, 0}) { return {{0.5, 0.5}, {0, 0}, size, {0, 0}, {0.5, 0.5}}; }
	static Place whole(Sides inset = 0) { return {{0, 0}, inset.corner(), -inset.both(), {1, 1}}; }
};

// What happens to a click on this element. Takes: it ends here. Passes: the element's ancestors get it, too. Ignores: it
// goes to whatever lies behind.
enum class Pointer { Takes, Passes, Ignores };

class Element : public Tracked {
public:
	explicit Element(Element* parent);
	virtual ~Element();
	Element(const Element&)            = delete;
	Element& operator=(const Element&) = delete;

	template <class T, class... Args>
	T& add(Args&&... args) {
		auto child = std::make_unique<T>(this, std::forward<Args>(args)...);
		T&   added = *child;
		adopt(std::move(child));
		return added;
	}

	// Leaves the tree at once and is destroyed at the end of the frame: safe inside its own handler.
	void remove();
	void clear();  // removes all children

	// ---- place and size
	Live<bool>  visible{*this, true};        // hidden: no room, no input, no focus
	Live<Vec2>  min_size{*this, {0, 0}};
	Live<Place> place{*this, {}};            // in a parent that doesn't arrange
	Live<bool>  grow{*this, false};          // takes the free room along its column or row
	Live<Align> fit{*this, Align::Fill};     // how it is placed across its column or row

	Vec2 minimum() const;                    // current right after every change
	double min_width() const;
	double min_height(double width) const;
	Vec2 size() const { return _rect.size; }
	Rect rect() const { return _rect; }      // in the parent, as of the last layout
	Rect on_screen() const;                  // without scale and turn
	Vec2 inside(Vec2 on_screen) const;       // a point of the viewport, measured from our upper left corner
	Vec2 from_parent(Vec2 point) const;      // the same for a point of the parent
	std::function<void()> on_resize;

	// ---- look; none of this moves the neighbours
	Colour tint;                             // over the whole subtree, above 1 brightens
	double opacity = 1;                      // of the subtree
	double scale   = 1, turn = 0;            // about `pivot`; radians, clockwise
	Vec2   pivot{0.5, 0.5};                  // share of the size
	bool   clips = false;                    // cuts off what children draw outside

	// ---- pointer and focus
	Pointer pointer   = Pointer::Ignores;
	bool    keeps_drag = false;              // dragging it with a finger never scrolls the list in which it lies
	bool    focusable = false;
	std::function<bool(const Event&)> on_event;  // called before the element reacts by itself; returns true when it takes the event, and then nobody else gets it
	std::string tooltip;
	bool tip_when_asked = false;             // the tooltip only opens when the player asks for it, not for a resting mouse
	void take_focus();
	bool has_focus() const;
	// True when the focus should be drawn on it: it has the focus, and the player uses keys or a gamepad. Fingers need no
	// such mark.
	bool marked() const;

	// ---- tree
	std::string name;
	std::string group;                       // "blocking_ui": see Ui::any_visible
	bool        frees_pointer = false;       // while this element is visible, the mouse has a pointer and doesn't turn the camera: see Ui::needs_pointer
	bool        covers_hud    = false;       // while this element is visible, health, map and everything else of the game's display is hidden
	Element*    parent() const { return _parent; }
	Ui&         ui() const { return _ui; }
	bool        shown() const;               // visible, and all ancestors too
	Element*    find(std::string_view name) const;  // depth first
	const std::vector<std::unique_ptr<Element>>& children() const { return _children; }
	const Theme& theme() const;              // of the layer or of the UI

	void changed();  // asks for a new layout; changing a Live value calls this

protected:
	explicit Element(Ui& ui);

	// What a kind of element decides. Widths are asked first, heights for a given width.
	virtual double content_width() const { return 0; }
	virtual double content_height(double width) const;
	virtual void   arrange();                 // puts the children into size(); default: by their `place`
	virtual void   paint(Painter&) {}        // below the children
	virtual void   paint_over(Painter&) {}    // above them
	virtual bool   hear(const Event&) { return false; }
	virtual void   focus_changed(bool /*has*/) {}

	static void put(Element& child, const Rect& rect);  // for arrange()

private:
	friend class Ui;
	friend struct ColumnRule;
	Ui&                                   _ui;
	Element*                              _parent = nullptr;
	std::vector<std::unique_ptr<Element>> _children;
	Rect                                  _rect;
	bool                                  _stale = true;  // the children must be arranged anew
	mutable double                        _min_width = -1;  // -1: not known
	struct Height { double width = -1, px = 0; };
	mutable std::array<Height, 2> _min_heights;  // for the last two widths: lists are measured with and without their bar

	void forget_sizes() { _min_width = -1, _min_heights = {}, _stale = true; }
	void adopt(std::unique_ptr<Element> child);
	void lay_out();
};

template <class T>
Live<T>& Live<T>::operator=(T value) {
	if (!(_value == value)) {
		_value = std::move(value);
		_owner.changed();
	}
	return *this;
}
