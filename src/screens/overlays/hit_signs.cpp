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

constexpr double WOUND_LIFE = 0.8, WOUND_FULL = 0.15, FLASH = 0.45;  // s
constexpr double SAME_WAY   = radians(25);
constexpr size_t WOUNDS     = 4;
constexpr Vec2   WOUND      = {0.8, 0.32};  // its size, × the shorter side of the screen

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

Texture smear() {  // thick in the middle, and without a clear edge: nobody takes it for a danger sign
	constexpr int WIDE = 128, TALL = 32;
	Texture       picture(WIDE, TALL);
	for (int y = 0; y < TALL; y++)
		for (int x = 0; x < WIDE; x++) {
			const double across = (x + 0.5) / WIDE * 2 - 1, upright = (y + 0.5) / TALL * 2 - 1;
			picture.set(x, y, {1, 1, 1, std::pow(std::max(0.0, 1 - std::hypot(across, upright)), 1.3)});
		}
	return picture;
}

}  // namespace

void Wounds::add(double angle, double now) {
	std::erase_if(list, [&](auto& one) { return alpha(now - one.at) <= 0; });
	auto same = std::find_if(list.begin(), list.end(), [&](auto& one) { return std::abs(shorter_arc(one.angle, angle)) <= SAME_WAY; });
	if (same != list.end()) *same = {angle, now};
	else list.push_back({angle, now});
	if (list.size() > WOUNDS) list.erase(list.begin());
}

double Wounds::alpha(double age) { return age < 0 || age >= WOUND_LIFE ? 0 : std::min(1.0, 1 - (age - WOUND_FULL) / (WOUND_LIFE - WOUND_FULL)); }

double Wounds::angle(const Vec3& player, const Vec3& attacker, double camera_yaw) {
	Vec3 way = attacker - player;
	return std::hypot(way.x, way.z) < 0.01 ? 0 : shorter_arc(0, std::atan2(way.x, -way.z) + camera_yaw);
}

HitSigns::HitSigns(Ui& ui, Frame& frame, const Platform& platform, const Player& who)
	: _frame(frame), _platform(platform), _who(who), _canvas(ui.layer(Layers::UNDER_WATER).add<Canvas>([this](Painter& painter) { paint(painter); })),
	  _rim(std::make_shared<const Texture>(rim(0.55, 0.12))), _edge(std::make_shared<const Texture>(rim(0.78, 0))), _smear(std::make_shared<const Texture>(smear())) {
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
	paint_wounds(painter, all.size, now);
	if (!_dead.empty())
		painter.text(_dead, all.size * 0.5, {.size = Tok::HUGE_TEXT, .colour = {1, 0.5, 0.5}, .outline = Tok::outline_px(Tok::HUGE_TEXT), .align = Align::Centre, .upright = Align::Centre});
}

// At the edge of the screen, on the side from which the blow came.
void HitSigns::paint_wounds(Painter& painter, Vec2 size, double now) const {
	const Vec2 half = size * 0.5, wide = WOUND * std::min(size.x, size.y);
	for (auto& wound : _from.list) {
		const double alpha = Wounds::alpha(now - wound.at);
		if (alpha <= 0) continue;
		const Vec2 way = {std::sin(wound.angle), -std::cos(wound.angle)}, out = way / half;  // an ellipse as large as the screen, and which way it faces here
		painter.push();
		painter.move(half + way * half);
		painter.turn(std::atan2(out.x, -out.y));
		painter.picture({wide * -0.5, wide}, _smear, {0.8, 0.02, 0.02, alpha});
		painter.pop();
	}
}
