// The whole 2D side: layers, focus, pointers, text input, layout and drawing.
#pragma once
#include "core/signal.h"
#include "engine/input/input.h"
#include "engine/text/font.h"
#include "engine/ui/boxes.h"
#include "engine/ui/widgets.h"
#include "engine/window/window.h"

class UiPaint;

class Ui : public Tracked {
public:
	Ui(Window& window, Input& input, Font& font);
	~Ui();

	Layer& layer(int order);  // a new one; it goes with remove()

	// ---- a frame: after the updates, before drawing
	void layout();            // removes what is going, arranges what changed
	void draw();              // onto the current framebuffer; nothing when headless
	bool hides_world() const; // a layer covers everything

	// ---- focus
	Element* focused() const;
	void     focus(Element* element);  // null: nobody
	bool     is_typing() const;        // a text field has the focus
	bool     any_visible(std::string_view group) const;

	Vec2           size() const;       // viewport pixels
	Signal<Vec2>   resized;
	Font&          font;
	Theme          theme;              // for layers without their own
	Window&        window;
	Input&         input;

private:
	friend class Element;
	struct Inside;
	std::unique_ptr<Inside> _in;
};
