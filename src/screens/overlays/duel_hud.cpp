#include "screens/overlays/duel_hud.h"

#include "core/text.h"
#include "engine/ui/painter.h"
#include "engine/ui/ui.h"
#include "screens/widgets/text_fit.h"
#include "screens/widgets/ui_style.h"
#include "screens/widgets/ui_tokens.h"

#include <cmath>

namespace {

constexpr double BAR_SHARE = 0.36;  // of the screen's width
constexpr double BAR_TALL = 26, BAR_TOP = 18, BAR_SIDE = 24;  // px
constexpr double COMBO = 90;                                  // px under a bar's inner end
constexpr double NOTICE_END = 140;                            // px: above this is the line that tells how to give up
constexpr double GHOST_RATE = 0.55, POP_SEC = 0.25;           // a second; s
constexpr Colour BACK{0.04, 0.05, 0.08, 0.86}, GHOST{0.94, 0.94, 0.98, 0.7};

void write(Painter& painter, const std::string& text, Vec2 at, int size, const Colour& colour, Align align = Align::Centre, double zoom = 1) {
	painter.push();
	painter.zoom(zoom, at);
	painter.text(text, at, {.size = size, .colour = colour, .outline = Tok::outline_px(size), .outline_colour = {0.03, 0.04, 0.07, Tok::OUTLINE_ALPHA},
	                        .align = align, .upright = Align::Centre});
	painter.pop();
}

}  // namespace

DuelHud::DuelHud(Ui& ui) : _ui(ui), _layer(ui.layer(Layers::DUEL)), _canvas(_layer.add<Canvas>([this](Painter& painter) { paint(painter); })) {
	_canvas.place  = Place::whole();
	_layer.visible = false;
}

bool DuelHud::shown() const { return _layer.visible; }

void DuelHud::begin(const Name& me, const Name& foe) {
	finish();
	_me            = {fill("%s  Lv.%d", me.name, std::max(1, me.level))};
	_foe           = {fill("%s  Lv.%d", foe.name, std::max(1, foe.level))};
	_versus        = fill("%s  VS  %s", me.name, foe.name);
	_vs            = VS_SEC;
	_layer.visible = true;
}

void DuelHud::push(const Duel& duel) {
	_me.share  = clamp(duel.me.share(), 0, 1);
	_foe.share = clamp(duel.foe.share(), 0, 1);
	_seconds   = int(std::ceil(std::max(0.0, duel.round_left)));
	_rounds    = fill("%d판   %s  :  %s", duel.round, round_dots(duel.me.rounds), round_dots(duel.foe.rounds));
	if (duel.me.combo == _combo) return;
	_combo = duel.me.combo;
	if (_combo >= 2) _pop = POP_SEC;
}

void DuelHud::show_ko(bool i_won) {
	_won = i_won;
	_ko  = KO_SEC;
}

void DuelHud::close() {
	_closing = true;
	if (_ko <= 0) finish();
}

void DuelHud::finish() {
	_layer.visible = _closing = false;
	_ko = _vs = _pop = 0;
	_combo = 0;
}

void DuelHud::tick(double seconds) {
	if (!shown()) return;
	for (Side* side : {&_me, &_foe}) side->ghost = move_toward(side->ghost, side->share, GHOST_RATE * seconds);
	for (double* left : {&_pop, &_ko, &_vs}) *left = std::max(0.0, *left - seconds);
	if (_closing && _ko <= 0) finish();
}

Colour DuelHud::bar_color(double share) {
	share = clamp(share, 0, 1);
	return share > 0.5 ? Tok::GOOD.mixed(Tok::BAR_EXP, (1 - share) * 2) : Tok::BAR_EXP.mixed(Tok::BAR_HP_LOW, (0.5 - share) * 2);
}

std::string DuelHud::round_dots(int won, int need) {
	std::string dots;
	for (int i = 0; i < std::max(1, need); i++) dots += i < won ? "●" : "○";
	return dots;
}

// Each empties toward the middle of the screen.
void DuelHud::bar(Painter& painter, const Side& side, double left, double width, bool mirrored) const {
	auto part = [&](double share) { return Rect{left + (mirrored ? width * (1 - share) : 0), BAR_TOP, width * share, BAR_TALL}; };
	painter.rectangle(Rect{left - 2, BAR_TOP - 2, width + 4, BAR_TALL + 4}, BACK);
	painter.rectangle(part(clamp(side.ghost, 0, 1)), GHOST);
	painter.rectangle(part(side.share), bar_color(side.share));
	const int size = TextFit::fit_size(side.label, width - COMBO, Tok::BODY);
	write(painter, side.label, {mirrored ? left + width : left, BAR_TOP + BAR_TALL + 15}, size, Tok::INK_BODY, mirrored ? Align::End : Align::Start);
}

void DuelHud::paint(Painter& painter) const {
	if (_ui.needs_pointer() && !_ui.is_typing()) return;  // a window is open in its place
	const Vec2   screen = _canvas.size();
	const Rect   safe   = UiStyle::safe_area(_ui);
	const double wide = BAR_SHARE * safe.size.x, middle = safe.centre().x;
	painter.push();
	painter.move({0, safe.top()});
	bar(painter, _me, safe.left() + BAR_SIDE, wide, false);
	bar(painter, _foe, safe.right() - BAR_SIDE - wide, wide, true);
	write(painter, fill("%d", _seconds), {middle, 34}, Tok::TITLE, Tok::INK_TITLE);
	write(painter, _rounds, {middle, 66}, Tok::BODY, Tok::ACCENT);
	if (_combo >= 2) write(painter, fill("%d연타!", _combo), {safe.left() + BAR_SIDE + wide, BAR_TOP + BAR_TALL + 17}, Tok::HEAD, Tok::ACCENT, Align::End, 1 + 0.35 * _pop / POP_SEC);
	painter.pop();

	if (_vs > 0) {
		const int size = TextFit::fit_size(_versus, safe.size.x - 2 * BAR_SIDE, Tok::TITLE);
		write(painter, _versus, {middle + std::pow(_vs / VS_SEC, 4) * screen.x * 0.35, std::max((screen.y > screen.x ? 0.34 : 0.24) * screen.y + 25, NOTICE_END)}, size, Tok::INK_TITLE);
	}
	if (_ko > 0) write(painter, _won ? "K.O.!" : "다음엔 이기자!", {middle, 0.34 * screen.y + 40}, Tok::HUGE_TEXT, _won ? Tok::ACCENT : Tok::INK_SUB, Align::Centre, 1 + 0.5 * _ko / KO_SEC);
}
