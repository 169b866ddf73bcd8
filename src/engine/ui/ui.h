// The whole 2D side: layers, focus, pointers, text input, layout and drawing.
// The UI gets every event first. A click goes to the element under the pointer and then to its ancestors; a key goes to
// the focused element. What no element takes is for the game.
#pragma once
#include "core/signal.h"
#include "engine/input/input.h"
#include "engine/text/font.h"
#include "engine/ui/boxes.h"
#include "engine/ui/widgets.h"
#include "engine/window/window.h"

class Ui : public Tracked {
public:
	Ui(Window& window, Input& input, Font& font);
	~Ui();

	Layer& layer(int order);   // makes a layer; its order is one of the numbers in Layers. It exists until its remove()

	// ---- a frame, after the updates
	void layout();             // destroys removed elements and arranges changed ones; quick when nothing has changed
	void draw();               // draws onto the current framebuffer; does nothing when headless
	bool hides_world() const;  // a layer covers everything
	bool covers_hud() const;   // true when a visible element has `covers_hud`, or a page that hides everything else is open

	// ---- focus
	Element* focused() const;  // never something hidden
	void     focus(Element* element);                    // null: no element has the focus then
	bool     is_typing() const;                          // a text field has the focus
	bool     by_keys() const;                            // the last press was a key's or a pad's
	bool     shows_focus() const;                        // not to fingers
	bool     any_visible(std::string_view group) const;
	Element* hovered() const;                            // under the free mouse; none while the arrow keys lead
	// Shows an element's tooltip until the next press. Players ask for it with the right mouse button, Ctrl+Enter, Y on
	// the gamepad or a resting finger.
	void     explain(Element* element);
	bool     taps_again(const Event& event) const;       // a click where the last one was; for listeners that hear it before the UI

	// A screen, window or text line wants the pointer: no input reaches the world then.
	bool needs_pointer() const;
	// Call this whenever a screen, window or text line closes: the mouse turns the camera again, unless something else
	// still needs the pointer.
	void capture_pointer();

	Vec2         size() const { return window.size(); }  // viewport pixels
	double       finger() const;                         // px that a button must have to be hit by a finger; 0 while nobody plays with fingers
	Signal<Vec2> resized;
	Signal<>     clicked;      // sent for each button, just before it acts

	Window& window;
	Input&  input;
	Font&   font;
	Theme   theme;             // of elements that are added from now on

	const std::vector<std::unique_ptr<Layer>>& layers() const;  // as they are drawn

	// ---- for elements
	Element* held_by(int pointer) const;
	void     ignore_once(const std::string& text);  // call it when a field has finished a syllable itself: the input method may send the same one again, which must not be written twice
	std::vector<std::string_view>& scratch_lines();

private:
	friend class Element;
	struct Inside;
	std::unique_ptr<Inside> _in;

	void     ask_for_layout();
	void     tell_size(Element& element);
	void     measure_anew(Element& element);
	void     bury(Element& element);
	bool     hear(const Event& event);
	bool     press(const Event& event);
	bool     move(const Event& event);
	bool     lift(const Event& event);
	bool     turn_wheel(const Event& event);
	void     tell(Element& element, const Event& event);
	void     hand_to_scroll(size_t hold);
	bool     key(const Event& event);
	bool     write(const Event& event);
	Element* climb(Element* from, const Event& event);
	Element* under(Vec2 point) const;
	bool     go(Vec2 way, bool in_order);
	void     let_go_of_lost();
	Element* heir();
	void     ask_for_fingers();
	void     paint_tip(const Element& element, bool asked);
	void     follow_typing();
	void     paint(Element& element);
};
