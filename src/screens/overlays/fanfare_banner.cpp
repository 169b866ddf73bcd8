#include "screens/overlays/fanfare_banner.h"

#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/ui/painter.h"
#include "engine/ui/ui.h"
#include "rules/settings/hud_layout.h"
#include "rules/settings/platform.h"
#include "rules/settings/screen_layout.h"
#include "screens/widgets/text_fit.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>

static constexpr int    TITLE  = 55;  // px
static constexpr double POP    = 1.2;  // × what a line needs while it pops

FanfareBanner::FanfareBanner(Ui& ui, Frame& frame, const Platform& platform)
	: _frame(frame), _platform(platform), _layer(ui.layer(Layers::FANFARE)), _canvas(_layer.add<Canvas>([this](Painter& painter) { paint(painter); })) {
	_canvas.place  = Place::whole();
	_canvas.group  = "headline";
	_layer.visible = false;
}

double FanfareBanner::seconds() const { return static_cast<double>(_frame.clock.ticks_usec() - _began) * 1e-6; }
bool   FanfareBanner::is_playing() const { return _layer.visible && seconds() < Fanfare::SEC; }

void FanfareBanner::play(const std::string& title, const std::vector<std::string>& lines, const Colour& colour) {
	_title  = title;
	_lines  = lines;
	_colour = colour;
	if (is_playing()) return;
	_began         = _frame.clock.ticks_usec();
	_layer.visible = true;
	end_in_time();
}

void FanfareBanner::stop() { _layer.visible = false; }

// Frames may have stood still meanwhile, and another one may have begun.
void FanfareBanner::end_in_time() {
	_frame.after_real(*this, Fanfare::SEC - seconds(), [this] {
		if (is_playing()) end_in_time();
		else _layer.visible = false;
	});
}

// As near as can be to where they usually stand, clear of windows, panels and rows of buttons.
double FanfareBanner::free_top(const Rect& usual) const {
	const std::vector<Rect> plates  = UiStyle::plates(_layer.ui());
	const auto              is_free = [&](double top) {
		const Rect there{{usual.at.x, top}, usual.size};
		return top >= 0 && there.bottom() <= _canvas.size().y &&
		       std::none_of(plates.begin(), plates.end(), [&](const Rect& plate) { return plate.common(there).size.x > 0 && plate.common(there).size.y > 0; });
	};
	std::vector<double> tops{usual.top()};
	for (const Rect& plate : plates) tops.insert(tops.end(), {plate.bottom() + 1, plate.top() - usual.size.y - 1});
	std::erase_if(tops, [&](double top) { return !is_free(top); });
	if (tops.empty()) return usual.top();
	return *std::min_element(tops.begin(), tops.end(), [&](double a, double b) { return std::abs(a - usual.top()) < std::abs(b - usual.top()); });
}

void FanfareBanner::paint(Painter& painter) const {
	const double t = seconds(), alpha = Fanfare::alpha(t);
	if (alpha <= 0) return;
	const Vec2   size  = _canvas.size();
	const double scale = ScreenLayout::ui_scale(size), side = std::min(size.x, size.y);
	const Rect   box   = Fanfare::layout(size, {}, scale);
	const auto   gap   = HudLayout::gap(size, true);
	const double wide  = std::min(box.size.x, gap.width() / POP), middle = gap.middle(POP * std::min(wide, TextFit::text_width(_title, TITLE)));

	for (int i = 0; i < (_platform.juice_level <= 0 || _platform.light_gfx ? 1 : 2); i++) {
		double late = t - 0.12 * i, left = Fanfare::ring_alpha(late);
		if (Fanfare::ring_alpha(t) > 0 && left > 0) painter.circle(size * 0.5, Fanfare::ring_radius(side, late), 9 * left + 2, _colour.with_alpha(0.8 * left));
	}

	const double small = size.y < 500 ? 2 / 3.0 : 1;             // a phone held sideways
	const double under = std::max(74 * scale, 72.0) * small;     // px to the first line, clear of the title
	const double next  = 28 * small;                             // px from line to line
	const double head  = free_top({middle - POP * wide / 2, box.top(), POP * wide, under + next * static_cast<double>(_lines.size())});
	painter.tint({1, 1, 1, alpha});
	TextStyle style{.outline_colour = {0.06, 0.04, 0.02, alpha}, .align = Align::Centre, .upright = Align::Centre};
	auto      line = [&](const std::string& text, double down, int tall, int outline, const Colour& colour, double pop) {
		Vec2 at{middle, head + down};
		style.size    = tall;
		style.outline = outline;
		style.colour  = colour;
		painter.push();
		painter.zoom(pop, at);
		painter.text(text, at, style);
		painter.pop();
	};
	double pop = Fanfare::title_scale(t), down = under;
	line(_title, 33 * small, TextFit::fit_size(_title, wide, int(TITLE * small)), 14, _colour.lightened(0.3), pop);
	const int letters = TextFit::fit_size(join(_lines, "\n"), wide, int(22 * small));  // all shrink together
	for (auto& text : _lines) {
		line(text, down + next / 2, letters, 9, {1, 0.96, 0.82}, 1 + 0.4 * (pop - 1));
		down += next;
	}
}
