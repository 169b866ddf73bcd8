// The whole 2D side: layers, focus, pointers, text input, layout and drawing.
//
// The input hands it every event first. Pointers go to what lies under them and climb to its ancestors, keys to the
// focused element; what nobody takes is for the game.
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

	Layer& layer(int order);   // a new one, of the numbers in Layers; it goes with remove()

	// ---- a frame, after the updates
	void layout();             // destroys what was removed, arranges what changed; nothing to do costs nothing
	void draw();               // onto the current framebuffer; nothing when headless
	bool hides_world() const;  // a layer covers everything
	bool covers_hud() const;   // so it does, or a page that wants to be alone is up

	// ---- focus
	Element* focused() const;  // never something hidden
	void     focus(Element* element);                    // null: nobody
	bool     is_typing() const;                          // a text field has the focus
	bool     by_keys() const;                            // the last press was a key's or a pad's
	bool     shows_focus() const;                        // not to fingers
	bool     any_visible(std::string_view group) const;
	Element* hovered() const;                            // under the free mouse
	// Shows its tooltip until the next press. The right mouse button, Ctrl+Enter, Y on the pad and a resting finger do so.
	void     explain(Element* element);

	// A screen, window or text line wants the pointer: no input reaches the world then.
	bool needs_pointer() const;
	// Call it whenever a screen, window or text line closes: the mouse looks round again, unless another one needs it.
	void capture_pointer();

	Vec2         size() const { return window.size(); }  // viewport pixels
	double       finger() const;                         // px that one needs to hit something; 0 while none plays
	Signal<Vec2> resized;
	Signal<>     clicked;      // one of the buttons, just before it acts

	Window& window;
	Input&  input;
	Font&   font;
	Theme   theme;             // of elements that are added from now on

	const std::vector<std::unique_ptr<Layer>>& layers() const;  // as they are drawn

	// ---- for elements
	Element* held_by(int pointer) const;
	void     ignore_once(const std::string& text);  // a syllable that the field settled before the input method did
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
