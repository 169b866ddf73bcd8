// What the game's screens wear: the engine's Theme in other sizes, and the plates and bars that it lacks.
#pragma once
#include "engine/ui/widgets.h"
#include "screens/widgets/ui_tokens.h"

namespace UiStyle {

BoxStyle    panel_frame(bool light_gfx = false);
BoxStyle    panel_plate();
BoxStyle    hud_panel();  // over the running game
BarStyle    bar(const Colour& colour);
ButtonStyle button(int size = Tok::BODY, Vec2 min_size = {0, 0});

// An outlined text: the outline grows with the size.
TextStyle text(int size, const Colour& colour = Tok::INK_BODY, Align align = Align::Start, bool wrap = false);

// The one way to close a window: an X at the end of its row.
Button& close_button(Element& parent, std::function<void()> on_press);

Rect safe_area(const Ui& ui);  // free of notches and round corners
std::vector<Rect> plates(const Ui& ui);  // what lies over the world for more than a moment

}  // namespace UiStyle
