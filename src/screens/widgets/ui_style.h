// Frames, plates, bars and buttons made from the tokens; the rest looks as the engine's Theme has it.
#pragma once
#include "engine/ui/widgets.h"
#include "screens/widgets/ui_tokens.h"

namespace UiStyle {

enum class ButtonKind { Normal, Hover, Pressed, Disabled };

BoxStyle    panel_frame(bool light_gfx = false);
BoxStyle    panel_plate();
BoxStyle    hud_panel();  // over the running game
BoxStyle    bar_fill(const Colour& colour);
BoxStyle    bar_back(const Colour& colour);
BarStyle    bar(const Colour& colour);
BoxStyle    button_box(ButtonKind kind);
ButtonStyle button(int size = Tok::BODY, Vec2 min_size = {0, 0});
BoxStyle    edit_box();

// An outlined text: the outline grows with the size.
TextStyle text(int size, const Colour& colour = Tok::INK_BODY, Align align = Align::Start, bool wrap = false);

// The one way to close a window: an X at the end of its row.
Button& close_button(Element& parent, std::function<void()> on_press);

Rect safe_area(const Ui& ui);  // free of notches and round corners

}  // namespace UiStyle
