#include "screens/overlays/hit_signs.h"

#include "engine/frame/frame.h"
#include "engine/ui/painter.h"
#include "engine/ui/ui.h"
#include "rules/feel/juice.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/widgets/ui_tokens.h"

#include <algorithm>

namespace {

constexpr double ARC_LIFE = 1.4, ARC_FULL = 0.35, FLASH = 0.45;  // s
constexpr double SAME_WAY = radians(25), HALF_SPAN = radians(35);
constexpr size_t ARCS     = 4;

constexpr double BEAT = 1.2, REST = 0.35;  // s; share of the red between two heartbeats

Texture rim(double clear, double inside) {  // clear in the middle, full toward the corners
	constexpr int SIDE = 128;
	Texture       picture(SIDE, SIDE);
	for (int y = 0; y < SIDE; y++)
		for (int x = 0; x < SIDE; x++) {
			double out = std::min(1.0, std::hypot(x + 0.5 - SIDE / 2.0, y + 0.5 - SIDE / 2.0) / (SIDE / 2.0));
			picture.set(x, y, {1, 1, 1, out < clear ? inside * out / clear : blend(inside, 1, (out - clear) / (1 - clear))});
		}
	return picture;
}

}  // namespace

void HitArcs::add(double angle, double now) {
	std::erase_if(arcs, [&](auto& arc) { return alpha(now - arc.at) <= 0; });
	auto same = std::find_if(arcs.begin(), arcs.end(), [&](auto& arc) { return std::abs(shorter_arc(arc.angle, angle)) <= SAME_WAY; });
	if (same != arcs.end()) *same = {angle, now};
	else arcs.push_back({angle, now});
	if (arcs.size() > ARCS) arcs.erase(arcs.begin());
}

double HitArcs::alpha(double age) { return age < 0 || age >= ARC_LIFE ? 0 : std::min(1.0, 1 - (age - ARC_FULL) / (ARC_LIFE - ARC_FULL)); }

double HitArcs::angle(const Vec3& player, const Vec3& attacker, double camera_yaw) {
	Vec3 way = attacker - player;
	return std::hypot(way.x, way.z) < 0.01 ? 0 : shorter_arc(0, std::atan2(way.x, -way.z) + camera_yaw);
}

HitSigns::HitSigns(Ui& ui, Frame& frame, const Platform& platform, const Player& who)
	: _frame(frame), _platform(platform), _who(who), _canvas(ui.layer(Layers::UNDER_WATER).add<Canvas>([this](Painter& painter) { paint(painter); })),
	  _rim(std::make_shared<const Texture>(rim(0.55, 0.12))), _edge(std::make_shared<const Texture>(rim(0.78, 0))) {
	_canvas.place = Place::whole();
}

double HitSigns::now() const { return _frame.clock.seconds(); }

void HitSigns::damage_flash(double severity) {
	_flash    = _platform.juice_level > 0 ? clamp(0.18 + severity * 0.35, 0, 0.6) : 0;
	_flash_at = now();
}

void HitSigns::show_hit_from(double angle) { _from.add(angle, now()); }

void HitSigns::impact_vignette(std::string_view kind) {
	if (Juice::vignette_pulse_sec(kind) <= 0 || Juice::vignette_pulse(_pulse, now() - _pulse_at) > Juice::vignette_pulse(kind, 0)) return;
	_pulse    = kind;
	_pulse_at = now();
}

void HitSigns::show_dead(const std::string& text) { _dead = text; }

double HitSigns::dark_edge() const {
	return _canvas.ui().covers_hud() ? 0 : Juice::VIGNETTE + Juice::vignette_pulse(_pulse, now() - _pulse_at, _platform.juice_level);
}

void HitSigns::paint(Painter& painter) {
	if (_canvas.ui().covers_hud()) return;
	const double now = this->now(), ratio = _who.hp_max > 0 ? double(_who.hp) / double(_who.hp_max) : 1;
	const Rect   all{{0, 0}, _canvas.size()};
	if (double red = Juice::low_hp_pulse(ratio, now); red > 0) {  // a faint heartbeat at the edge of the screen: it may have to last until the player finds a potion
		double beat = _platform.juice_level > 0 ? std::pow(0.5 + 0.5 * std::sin(now * TAU / BEAT), 3) : 0.5;
		painter.picture(all, _edge, Colour{0.72, 0.06, 0.06, std::min(1.0, 1.8 * red) * blend(REST, 1, beat)});
	}
	if (double left = 1 - (now - _flash_at) / FLASH; left > 0 && _flash > 0) {  // strongest at the edge of the screen, so that the player still sees who strikes
		painter.picture(all, _rim, Colour{0.8, 0.05, 0.05, 0.9 * _flash * left});
		painter.rectangle(all, {0.8, 0.05, 0.05, 0.2 * _flash * left});
	}
	paint_arcs(painter, all.size, now);
	if (!_dead.empty())
		painter.text(_dead, all.size * 0.5, {.size = Tok::HUGE_TEXT, .colour = {1, 0.5, 0.5}, .outline = Tok::outline_px(Tok::HUGE_TEXT), .align = Align::Centre, .upright = Align::Centre});
}

void HitSigns::paint_arcs(Painter& painter, Vec2 size, double now) const {
	const double side = std::max(64.0, std::min(size.x, size.y)), zoom = side / 720;
	for (auto& arc : _from.arcs) {
		double alpha = HitArcs::alpha(now - arc.at), middle = arc.angle - PI / 2;  // the screen's angles begin at the right
		if (alpha > 0) painter.arc(size * 0.5, side * 0.42, middle - HALF_SPAN, middle + HALF_SPAN, 7 * zoom * (0.6 + 0.4 * alpha), {0.92, 0.16, 0.14, 0.85 * alpha});
	}
}
