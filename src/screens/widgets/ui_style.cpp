#include "screens/widgets/ui_style.h"

#include "engine/ui/ui.h"
#include "engine/window/window.h"
#include "rules/settings/hud_layout.h"

namespace UiStyle {

using namespace Tok;

BoxStyle panel_frame(bool light_gfx) {
	BoxStyle box = Theme().panel;
	box.margin   = 3;
	if (light_gfx) box.shadow = CLEAR;
	return box;
}

BoxStyle panel_plate() {
	return {.fill = BG_PLATE, .border = EDGE_LITE, .border_width = {0, 1, 0, 0}, .radius = RADIUS_PLATE, .margin = {GAP_M, GAP_S + 2}};
}

BoxStyle hud_panel() {
	return {.fill = {0.05, 0.07, 0.1, 0.62}, .border = {0.62, 0.7, 0.84, 0.28}, .border_width = 1, .radius = 10, .margin = {11, 9}};
}

BarStyle bar(const Colour& colour) {
	return {
		.back = {.fill = {colour.r * 0.18, colour.g * 0.18, colour.b * 0.18, 0.85}, .border = {0, 0, 0, 0.45}, .border_width = 1, .radius = RADIUS_BAR},
		.fill = {.fill = colour, .border = colour.lightened(0.38), .border_width = {0, 1, 0, 0}, .radius = RADIUS_BAR},
	};
}

ButtonStyle button(int size, Vec2 min_size) {
	ButtonStyle style = Theme().button;
	style.size        = size;
	style.min_size    = min_size;
	return style;
}

TextStyle text(int size, const Colour& colour, Align align, bool wrap) {
	return {.size = size, .colour = colour, .outline = outline_px(size), .outline_colour = {0, 0, 0, OUTLINE_ALPHA}, .align = align, .wrap = wrap};
}

Button& close_button(Element& parent, std::function<void()> on_press) {
	auto& close     = parent.add<Button>("X", std::move(on_press), button(HEAD, {TOUCH_MIN, TOUCH_MIN}));
	close.name      = "CloseButton";
	close.tooltip   = "닫기";
	close.focusable = false;
	close.fit       = Align::End;
	return close;
}

Rect safe_area(const Ui& ui) {
	return HudLayout::safe_rect(ui.size(), HudLayout::scale_safe(ui.window.safe_area(), ui.window.device_size(), ui.size()));
}

std::vector<Rect> plates(const Ui& ui) {
	std::vector<Rect> found;
	for (auto& layer : ui.layers())
		for (auto& child : layer->children()) {
			auto*      panel = dynamic_cast<const Panel*>(child.get());
			const bool plate = child->group == "plate" || (panel && panel->style->fill.a > 0.5);
			if (!child->shown()) continue;
			if (plate) found.push_back(child->on_screen());
			for (auto& part : child->children())  // that may stick out
				if (part->group == "plate" && part->visible) found.push_back(part->on_screen());
		}
	return found;
}

}  // namespace UiStyle
