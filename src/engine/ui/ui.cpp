#include "engine/ui/ui.h"

#include "engine/ui/focus.h"
#include "engine/ui/painter.h"
#include "engine/ui/screen_painter.h"
#include "engine/ui/tree.h"
#include "engine/window/browser.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace {

constexpr double DRAG_STARTS = 10;             // px: a finger that has moved so far scrolls the list, and doesn't press any more
constexpr double RESTS       = 0.5;            // s until a resting finger shows what it lies on
constexpr int    RESTS_SEEN  = 5;              // a press must last so many frames, too, before it counts as resting: in a long frame even a short tap takes long
constexpr double TIP_WIDTH   = 380;            // px at most
constexpr Vec2   NOWHERE{-1e6, -1e6};          // a release there presses nothing

using Clock = std::chrono::steady_clock;

struct Hold {
	int             pointer;
	MouseButton     button;
	Handle<Element> element;
	Handle<Scroll>  scroll;  // that the finger may drag
	Vec2            from;
	bool            scrolls = false;
	Clock::time_point since = Clock::now();
	int             frames = 0;  // seen since
};

// A removed element gets no more events: whoever listens to it may be gone already.
bool removed(const Element& element) {
	for (const Element* e = &element; e; e = e->parent())
		if (e->going()) return true;
	return false;
}

Element* with_tip(Element* element) {
	while (element && element->tooltip.empty()) element = element->parent();
	return element;
}

// The direction of an arrow key or of a gamepad's cross; {0, 0} for any other key.
Vec2 direction(const Event& event) {
	constexpr struct { Key key; PadButton button; Vec2 way; } CROSS[] = {
		{Key::Up, PadButton::Up, {0, -1}}, {Key::Down, PadButton::Down, {0, 1}}, {Key::Left, PadButton::Left, {-1, 0}}, {Key::Right, PadButton::Right, {1, 0}}};
	for (auto& arm : CROSS)
		if (event.kind == Event::PadDown ? event.pad_button == arm.button : event.key == arm.key) return arm.way;
	return {0, 0};
}

template <class Test>
bool any_shown(const Element& element, const Test& test) {
	return element.visible && (test(element) || std::any_of(element.children().begin(), element.children().end(),
	                                                        [&](auto& child) { return any_shown(*child, test); }));
}

}  // namespace

struct Ui::Inside {
	std::vector<std::unique_ptr<Layer>>   layers;  // as they are drawn
	std::vector<std::unique_ptr<Element>> buried;
	std::vector<Handle<Element>>          resized;
	bool                                  needs_layout = true;
	Vec2                                  size{0, 0};
	double                                scale = 0, finger = 0;

	Handle<Element>   focus, hover, explained;
	Rect              tip;          // where the last explanation was drawn
	Handle<Element>   lost_in;      // the list from which the focused element was removed
	size_t            lost_at = 0;  // its place among the elements of the list that could have the focus
	Vec2              mouse = NOWHERE, pressed = NOWHERE;
	bool              points = true;  // false from an arrow key until the mouse moves: else two elements would look chosen
	std::vector<Hold> holds;

	bool        key_goes_round = false;
	bool        mute           = false;  // the key that opened a text field doesn't also write its letter into it
	std::string ignored;                 // a finished syllable that the input method may send once more
	bool        types          = false;
	bool        by_keys        = false;
	Rect        caret;

	std::vector<std::string_view> lines;
	Painter                       painter;
	std::unique_ptr<ScreenPainter> screen;
};

Ui::Ui(Window& window, Input& input, Font& font)
    : window(window), input(input), font(font), _in(std::make_unique<Inside>()) {
	input.listen(*this, [this](const Event& event) { return hear(event); }, Input::UI_FIRST);
}

Ui::~Ui() = default;

Layer& Ui::layer(int order) {
	auto above = std::find_if(_in->layers.begin(), _in->layers.end(), [&](auto& layer) { return layer->order > order; });
	ask_for_layout();
	return **_in->layers.insert(above, std::make_unique<Layer>(*this, order));
}

const std::vector<std::unique_ptr<Layer>>& Ui::layers() const { return _in->layers; }

void Ui::bury(Element& element) {
	bool typed = dynamic_cast<Field*>(_in->focus.get());  // a player who was writing doesn't want to press whatever comes next
	if (is_inside(_in->focus.get(), element) && !typed && element._parent && !removed(element)) {
		const std::vector<Element*> all = Focus::stops(*element._parent);
		_in->lost_in = element._parent;
		_in->lost_at = size_t(std::find(all.begin(), all.end(), _in->focus.get()) - all.begin());
	}
	element.mark_going();
	auto is_it = [&](auto& other) { return other.get() == &element; };
	if (element._parent) {
		auto& row = element._parent->_children;
		auto  at  = std::find_if(row.begin(), row.end(), is_it);
		_in->buried.push_back(std::move(*at));
		row.erase(at);
		element._parent->changed();
	} else {
		auto at = std::find_if(_in->layers.begin(), _in->layers.end(), is_it);
		_in->buried.push_back(std::move(*at));
		_in->layers.erase(at);
	}
}

bool Ui::by_keys() const { return _in->by_keys; }

bool Ui::taps_again(const Event& event) const {
	constexpr double MOUSE_SHAKES = 12;  // px
	return event.kind == Event::PointerDown && glm::distance(_in->pressed, event.at) < std::max(MOUSE_SHAKES, finger() / 2);
}

bool Ui::shows_focus() const { return by_keys() || !input.touch_mode; }

double Ui::finger() const {
	constexpr double POINTS = 44;
	return input.touch_mode ? std::ceil(POINTS * Browser::dots() / window.pixel_scale()) : 0;
}

// ---- layout

void Ui::ask_for_layout() { _in->needs_layout = true; }
void Ui::tell_size(Element& element) { _in->resized.push_back(element); }
std::vector<std::string_view>& Ui::scratch_lines() { return _in->lines; }

void Ui::layout() {
	let_go_of_lost();
	ask_for_fingers();
	if (window.captured()) _in->mouse = NOWHERE, _in->hover = {};  // once free again, it chooses nothing until it moves
	_in->mute = false;
	while (!_in->buried.empty()) {  // removing an element may remove others, too
		auto gone = std::move(_in->buried);
		_in->buried.clear();
	}
	if (const double scale = window.pixel_scale(); _in->size != size() || _in->scale != scale || _in->finger != finger()) {
		_in->size   = size();
		_in->scale  = scale;
		_in->finger = finger();
		constexpr double LETTER = 12;  // device px that a Korean letter needs
		font.smallest = scale < 1 ? int(std::ceil(LETTER / scale)) : 1;
		for (auto& layer : _in->layers) measure_anew(*layer);  // on a screen of another size letters may be larger or smaller
		resized(size());
	}
	// Listeners to a new size may change sizes again, so the layout is repeated. After five rounds it stops: two listeners
	// that never agree must not hang the game.
	for (int round = 0; _in->needs_layout && round < 5; round++) {
		_in->needs_layout = false;
		for (auto& layer : _in->layers) {
			if (!layer->visible) continue;
			layer->_rect = {{0, 0}, _in->size};
			layer->lay_out();
		}
		for (size_t i = 0; i < _in->resized.size(); i++)
			if (Element* element = _in->resized[i].get(); element && element->on_resize) element->on_resize();
		_in->resized.clear();
		_in->hover = under(_in->mouse);  // what lies under a mouse that rests may have moved
	}
	if (Scroll* list = focused() && !is_typing() ? Focus::hiding(*focused()) : nullptr) focus(list);  // nobody presses what they don't see
	follow_typing();
}

void Ui::measure_anew(Element& element) {
	element.forget_sizes();
	for (auto& child : element._children) measure_anew(*child);
	ask_for_layout();
}

bool Ui::hides_world() const {
	return std::any_of(_in->layers.begin(), _in->layers.end(), [](auto& layer) { return layer->visible && layer->hides_world; });
}

bool Ui::any_visible(std::string_view group) const {
	return std::any_of(_in->layers.begin(), _in->layers.end(), [&](auto& layer) {
		return any_shown(*layer, [&](const Element& element) { return element.group == group; });
	});
}

bool Ui::covers_hud() const {
	return std::any_of(_in->layers.begin(), _in->layers.end(), [](auto& layer) {
		return (layer->visible && layer->hides_world) || any_shown(*layer, [](const Element& element) { return element.covers_hud; });
	});
}

bool Ui::needs_pointer() const {
	return is_typing() || std::any_of(_in->layers.begin(), _in->layers.end(), [](auto& layer) {
		return (layer->visible && layer->hides_world) || any_shown(*layer, [](const Element& element) { return element.frees_pointer; });
	});
}

void Ui::capture_pointer() { needs_pointer() ? window.release() : window.capture(); }

// ---- focus

Element* Ui::focused() const {
	Element* element = _in->focus.get();
	return element && element->shown() ? element : nullptr;
}

bool Ui::is_typing() const { return dynamic_cast<Field*>(focused()) != nullptr; }

void Ui::focus(Element* element) {
	if (element && !element->shown()) element = nullptr;
	Element* old = _in->focus.get();
	if (old == element) return;
	_in->focus = element;
	_in->mute  = _in->key_goes_round;
	if (old && !removed(*old)) old->focus_changed(false);
	if (_in->types) window.stop_typing(), _in->types = false;  // the next field must not begin with an unfinished syllable of this one
	if (element && _in->focus == element) element->focus_changed(true);
	follow_typing();
}

// Switches the input method on while a text field has the focus, and off for everything else: in Hangul mode it would
// swallow the game's keys.
void Ui::follow_typing() {
	Element* field = is_typing() ? focused() : nullptr;
	Rect     caret = field ? field->on_screen() : Rect{};
	if (_in->types == bool(field) && caret == _in->caret) return;
	_in->types = field;
	_in->caret = caret;
	if (field) window.start_typing(caret);
	else window.stop_typing();
}

void Ui::ignore_once(const std::string& text) {
	_in->ignored = text;
	if (_in->types) window.stop_typing(), _in->types = false;  // switched off until the next layout: else the input method would go on with the same syllable
}

bool Ui::go(Vec2 way, bool in_order) {
	constexpr double PART = 0.4;  // of a list's height: through a text it scrolls in such steps
	Element* from = focused();
	if (!from) return false;

	Element* next = nullptr;
	if (in_order) {
		const std::vector<Element*> all = Focus::stops(layer_of(*from));
		auto at = std::find(all.begin(), all.end(), from);
		if (at == all.end()) return false;
		next = all[size_t(at - all.begin() + ptrdiff_t(way.x) + ptrdiff_t(all.size())) % all.size()];
	} else {
		next = Focus::toward(way, *from);
		Scroll*      list = way.y != 0 ? scroll_round(from) : nullptr;
		const double step = list ? list->size().y * PART : 0;
		const bool   near = list && next && is_inside(next, *list) && std::abs(list->way_to(*next)) <= step + next->size().y;
		if (list && !near && list->scroll_by(way.y * step)) next = nullptr;  // there is a text to read first
	}
	_in->points = false;
	if (!next) return true;  // at the edge nothing changes, but the key still belongs to the UI and not to the game
	focus(next);
	if (Scroll* scroll = scroll_round(next->parent())) scroll->show(*next);
	return true;
}

// ---- events

bool Ui::hear(const Event& event) {
	let_go_of_lost();
	if ((event.kind == Event::KeyDown || event.kind == Event::PadDown) && !event.by_finger()) _in->by_keys = true;
	if (event.kind == Event::PointerDown) _in->by_keys = false, _in->points = true, _in->pressed = event.at;
	const bool tells = event.kind == Event::PointerDown && _in->explained && _in->explained->shown() && _in->tip.contains(event.at);
	if (event.kind == Event::PointerDown || event.kind == Event::KeyDown || event.kind == Event::PadDown) _in->explained = {};
	if (tells) return true;  // who taps an explanation wants it gone, and not what lies below it
	switch (event.kind) {
	case Event::PointerDown: return press(event);
	case Event::PointerMove: return move(event);
	case Event::PointerUp: return lift(event);
	case Event::Wheel: return turn_wheel(event);
	case Event::KeyDown: {
		_in->mute = false;
		if (is_typing()) _in->ignored.clear();  // else the input method may still send it to the next field
		_in->key_goes_round = true;  // until the next event: a listener to this key may open a text field
		return key(event);
	}
	case Event::Text: case Event::Composition: return write(event);
	case Event::PadDown: return key(event);
	default: return false;
	}
}

// When the focused element was removed, as happens when a list is made anew, this finds the element that has taken its
// place. Null when there is none.
Element* Ui::heir() {
	Element* list = std::exchange(_in->lost_in, {}).get();
	std::vector<Element*> all;
	if (list && list->shown()) all = Focus::stops(*list);
	std::erase_if(all, [](Element* element) { return dynamic_cast<Field*>(element); });  // a text field doesn't get the focus by itself: that would open a phone's keyboard
	return all.empty() ? nullptr : all[std::min(_in->lost_at, all.size() - 1)];
}

// Elements that were hidden or removed lose the focus, and the pointers that pressed them.
void Ui::let_go_of_lost() {
	_in->key_goes_round = false;
	if (_in->focus && !focused()) focus(heir());
	for (size_t i = 0; i < _in->holds.size();) {
		Hold hold = _in->holds[i];
		if (hold.element && hold.element->shown()) {
			i++;
			continue;
		}
		_in->holds.erase(_in->holds.begin() + ptrdiff_t(i));
		if (hold.element && !removed(*hold.element)) tell(*hold.element, {.kind = Event::PointerUp, .pointer = hold.pointer, .at = NOWHERE});
	}
}

static Element* find_under(Element& element, Vec2 point);

Element* Ui::under(Vec2 point) const {
	for (auto layer = _in->layers.rbegin(); layer != _in->layers.rend(); ++layer)
		if (Element* found = find_under(**layer, point)) return found;
	return nullptr;
}

static Element* find_under(Element& element, Vec2 point) {
	if (!element.visible) return nullptr;
	Vec2 own    = element.from_parent(point);
	bool inside = Rect({0, 0}, element.size()).contains(own);
	if (element.clips && !inside) return nullptr;
	for (auto child = element.children().rbegin(); child != element.children().rend(); ++child)
		if (Element* found = find_under(**child, own)) return found;
	return inside && element.pointer != Pointer::Ignores ? &element : nullptr;
}

// Offers an event to an element, then to its ancestors, until one takes it. The mouse wheel also passes elements that take
// all clicks, so that a list scrolls even under a button.
Element* Ui::climb(Element* from, const Event& event) {
	Element* stopped = nullptr;
	for (Element* e = from; e; e = e->_parent) {
		if (e->pointer == Pointer::Ignores) continue;
		if (e->on_event && e->on_event(event)) return e;
		if (e->hear(event)) return e;
		if (e->pointer == Pointer::Takes && event.kind != Event::Wheel) return e;
		if (e->pointer == Pointer::Takes && !stopped) stopped = e;
	}
	return stopped;
}

Element* Ui::held_by(int pointer) const {
	for (const Hold& hold : _in->holds)
		if (hold.pointer == pointer) return hold.element.get();
	return nullptr;
}

Element* Ui::hovered() const {
	Element* element = _in->hover.get();
	return element && _in->points && element->shown() ? element : nullptr;
}

bool Ui::press(const Event& event) {
	if (event.pointer == MOUSE && window.captured()) return false;
	if (held_by(event.pointer)) return true;  // another button of the same mouse
	Element* target = under(event.at);
	if (!target) return false;
	if (Element* tipped = event.pressed(MouseButton::Right) ? with_tip(target) : nullptr) return explain(tipped), true;

	// The focus changes before the element hears of the click: an unfinished Korean syllable must end up in the old field.
	if (dynamic_cast<Field*>(target)) focus(target);
	else if (target->focusable && is_typing()) focus(nullptr);

	Scroll*  scroll = scroll_round(target);
	Element* taker  = climb(target, event);
	if (!taker && scroll && event.by_finger()) taker = scroll;  // nothing to press there, but a list to drag
	if (taker && taker->keeps_drag) scroll = nullptr;
	if (taker) _in->holds.push_back({event.pointer, event.button, taker, scroll, event.at});
	return taker;
}

bool Ui::move(const Event& event) {
	if (event.pointer == MOUSE && !window.captured()) {
		_in->mouse  = event.at;
		_in->points = true;
		_in->hover  = under(event.at);
	}
	auto hold = std::find_if(_in->holds.begin(), _in->holds.end(), [&](auto& h) { return h.pointer == event.pointer; });
	if (hold == _in->holds.end()) return hovered() && event.pointer == MOUSE && climb(hovered(), event);

	bool drags = event.by_finger() || input.touch_mode;
	if (drags && hold->scroll && !hold->scrolls && std::abs(event.at.y - hold->from.y) > DRAG_STARTS && hold->scroll->can_scroll()) {
		hold->scrolls = true;
		hand_to_scroll(size_t(hold - _in->holds.begin()));
		return true;
	}
	if (hold->scrolls) {
		if (hold->scroll) hold->scroll->scroll_to(hold->scroll->offset() - event.step.y);
		return true;
	}
	tell(*hold->element, event);
	return true;
}

// Gives an event to the element that was pressed. Listeners may remove the element; it still exists until the end of the
// frame.
void Ui::tell(Element& element, const Event& event) {
	if (!(element.on_event && element.on_event(event))) element.hear(event);
}

// The finger scrolls the list and no longer presses what lies under it.
void Ui::hand_to_scroll(size_t number) {
	Hold&           hold    = _in->holds[number];
	Handle<Element> pressed = std::exchange(hold.element, Handle<Element>(hold.scroll.get()));
	if (pressed != hold.scroll.get()) tell(*pressed, {.kind = Event::PointerUp, .pointer = hold.pointer, .at = NOWHERE});
}

void Ui::explain(Element* element) { _in->explained = element; }

// A finger that rests on an element shows its tooltip; releasing it then presses nothing.
void Ui::ask_for_fingers() {
	for (Hold& hold : _in->holds) {
		bool rests = ++hold.frames > RESTS_SEEN && (hold.pointer >= 0 || input.touch_mode) && !hold.scrolls && Clock::now() - hold.since > std::chrono::duration<double>(RESTS);
		if (!rests || !with_tip(hold.element.get())) continue;
		explain(hold.element.get());
		tell(*std::exchange(hold.element, Handle<Element>(layer_of(*hold.element))), {.kind = Event::PointerUp, .pointer = hold.pointer, .at = NOWHERE});
		return;  // a listener to that event may have changed the list
	}
}

bool Ui::turn_wheel(const Event& event) {
	if (window.captured()) return false;
	Element* taker = climb(under(event.at), event);
	for (size_t i = 0; i < _in->holds.size(); i++)
		if (taker && _in->holds[i].scroll.get() == taker) hand_to_scroll(i);
	return taker;
}

bool Ui::lift(const Event& event) {
	auto hold = std::find_if(_in->holds.begin(), _in->holds.end(), [&](auto& h) { return h.pointer == event.pointer; });
	if (hold == _in->holds.end()) return false;
	if (event.button != hold->button) return true;
	Element& element = *hold->element;
	_in->holds.erase(hold);
	tell(element, event);
	return true;
}

bool Ui::key(const Event& event) {
	Element* element = focused();
	if (!element) return false;
	bool asks = (event.ctrl && event.enter()) || (event.kind == Event::PadDown && event.pad_button == PadButton::Y);
	if (asks && with_tip(element)) return explain(element), true;
	if (element->on_event && element->on_event(event)) return true;
	if (element->hear(event)) return true;

	if (event.kind == Event::KeyDown && event.key == Key::Tab) return go({event.shift ? -1 : 1, 0}, true);
	const Vec2 way = direction(event);
	return way != Vec2{0, 0} && go(way, false);
}

bool Ui::write(const Event& event) {
	Element* element = focused();
	if (!element) return false;
	if (event.kind == Event::Composition && !event.text.empty()) _in->ignored.clear();
	if (event.kind == Event::Text && (_in->mute || event.text == _in->ignored)) {
		_in->ignored.clear();
		return true;
	}
	return element->hear(event);
}

// ---- drawing

void Ui::paint(Element& element) {
	if (!element.visible || element.opacity <= 0) return;
	Painter& painter = _in->painter;
	painter.push();
	painter.move(element._rect.at);
	painter.zoom(element.scale, element.pivot * element.size());
	painter.turn(element.turn, element.pivot * element.size());
	painter.tint(element.tint.with_alpha(element.tint.a * element.opacity));
	if (element.clips) painter.clip({{0, 0}, element.size()});

	element.paint(painter);
	for (auto& child : element._children)
		if (!element.clips || painter.visible({child->_rect.at - 40.0, child->size() + 80.0})) paint(*child);  // 40: shadows
	element.paint_over(painter);
	painter.pop();
}

// The tooltip goes beside the element, so that it covers neither the element nor the pointer.
void Ui::paint_tip(const Element& element, bool asked) {
	constexpr double GAP = 6;
	TextStyle letters{.outline = 0};
	auto&     lines = _in->lines;
	double    line  = font.line_height(letters.size), widest = 0;
	font.wrap(element.tooltip, letters.size, std::min(TIP_WIDTH, size().x - 40), lines);
	for (auto words : lines) widest = std::max(widest, font.width(words, letters.size));

	Vec2 board = Vec2{widest, line * double(lines.size())} + theme.tooltip.margin.both();
	Rect here  = element.on_screen();
	Vec2 at{asked ? here.left() : _in->mouse.x + 14, here.bottom() + GAP};
	if (at.y + board.y > size().y && here.top() - GAP - board.y >= 0) at.y = here.top() - GAP - board.y;
	else if (at.y + board.y > size().y) at.x = here.right() + GAP + board.x < size().x ? here.right() + GAP : here.left() - GAP - board.x;
	at = glm::round(glm::clamp(at, Vec2{4, 4}, glm::max(Vec2{4, 4}, size() - board - 4.0)));
	_in->tip = {at, board};
	_in->painter.box(_in->tip, theme.tooltip);
	at += theme.tooltip.margin.corner() + Vec2{0, font.ascent(letters.size)};
	for (auto words : lines) {
		_in->painter.line_of_text(words, at, letters);
		at.y += line;
	}
}

void Ui::draw() {
	if (window.headless()) return;
	if (!_in->screen) _in->screen = std::make_unique<ScreenPainter>();
	for (int once_more = 0; once_more < 2; once_more++) {
		int dropped = font.sheet().dropped;
		_in->painter.begin(font, window.device_size(), window.pixel_scale());
		for (auto& layer : _in->layers) paint(*layer);

		Element* asked = _in->explained && _in->explained->shown() ? _in->explained.get() : nullptr;
		Element* tipped = with_tip(asked ? asked : _in->holds.empty() ? hovered() : nullptr);
		if (tipped && (asked || !tipped->tip_when_asked)) paint_tip(*tipped, asked);
		// If the font's sheet was emptied while painting, letters of this frame have lost their place on it: paint again.
		if (font.sheet().dropped == dropped) break;
	}
	_in->screen->show(_in->painter, window.device_size());
}
