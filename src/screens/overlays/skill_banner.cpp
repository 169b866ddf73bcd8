#include "screens/overlays/skill_banner.h"

#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/ui/painter.h"
#include "engine/ui/ui.h"
#include "rules/feel/skill_impact.h"
#include "rules/settings/hud_layout.h"
#include "rules/settings/platform.h"
#include "screens/widgets/text_fit.h"

namespace {

constexpr double LIFE = 0.85, ULT_LIFE = 1.45;  // s; the ultimate's counts from the end of its charge
constexpr int    SOFT = 8;                     // steps in which a soft edge fades
constexpr Colour DARK{0.02, 0.02, 0.04, 0.92}, WHITE{1, 1, 1};

// One moment of the strokes.
struct Stroke {
	Painter&           painter;
	Vec2               size, middle;
	double             reach;  // px, half the longer side
	double             k;      // 0..1, how far it has come
	Colour             hue;
	bool               light;  // the lightest graphics: fewer of everything
	const std::string& title;  // decides zigzags and shards: a skill's are always the same

	double left() const { return 1 - k; }
	int64_t hash(std::string_view pattern, int a, int b = 0) const { return StableHash::fnv31(fill(pattern, title, a, b)); }
	void circle(double radius, double width, const Colour& colour) const {
		if (radius > 0 && colour.a > 0) painter.circle(middle, reach * radius, width, colour);
	}
	void bands(double height, const Colour& colour) const {
		painter.rectangle({0, 0, size.x, height}, colour);
		painter.rectangle({0, size.y - height, size.x, height}, colour);
	}
	// Stripes that are bright at the edge of the screen and fade toward the inside.
	void soft_bands(double height, const Colour& colour) const {
		for (int i = 1; i <= SOFT; i++) bands(height * i / SOFT, colour.with_alpha(colour.a / SOFT * 1.4));
	}
};

void rings(const Stroke& s, int count) {
	for (int i = 0; i < count; i++) s.circle(0.12 + 0.95 * clamp(s.k - 0.09 * i, 0, 1), 10 * s.left() + 2, s.hue.with_alpha(0.85 * s.left() * (1 - 0.22 * i)));
	if (!s.light) s.circle(0.62 * (0.12 + 0.95 * s.k), 5 * s.left() + 1, WHITE.with_alpha(0.55 * s.left()));
}

void slash(const Stroke& s) {
	double length = s.reach * (0.6 + 0.9 * s.k), width = 16 * s.left() + 3;
	for (int side : {1, -1}) {
		Vec2 way = glm::normalize(Vec2{0.82, 0.57 * side}), middle = s.middle + Vec2{-way.y, way.x} * (0.09 * s.reach * side);
		s.painter.line(middle - way * length, middle + way * length, width, s.hue.with_alpha(0.9 * s.left()));
		s.painter.line(middle - way * length, middle + way * length, width * 0.32, WHITE.with_alpha(0.6 * s.left()));
	}
}

void spike(const Stroke& s) {
	double length = s.reach * (0.45 + 1.25 * s.k), width = 20 * s.left() + 3, tip = 0.22 * s.reach * s.left();
	Vec2   half{length, 0};
	s.painter.line(s.middle - half, s.middle + half, width, s.hue.with_alpha(0.92 * s.left()));
	s.painter.line(s.middle - half, s.middle + half, width * 0.3, WHITE.with_alpha(0.7 * s.left()));
	for (int side : {-1, 1})
		for (double up : {0.5, -0.5}) {
			Vec2 end = s.middle + half * double(side);
			s.painter.line(end, end - Vec2{tip * side, tip * up}, width * 0.45, s.hue.with_alpha(0.7 * s.left()));
		}
}

void jolt(const Stroke& s) {
	int bolts = s.light ? 3 : 6;
	for (int bolt = 0; bolt < bolts; bolt++) {
		double            angle = TAU * bolt / bolts + 0.35 * s.k, length = s.reach * (0.35 + s.k);
		Vec2              way{std::cos(angle), std::sin(angle)}, side{-way.y, way.x};
		std::vector<Vec2> points{s.middle};
		for (int i = 1; i <= 5; i++) {
			double off = (static_cast<double>(s.hash("jolt|%s|%d|%d", bolt, i) % 2000) / 999 - 1) * 0.13 * s.reach;
			points.push_back(s.middle + way * (length * i / 5) + side * off);
		}
		s.painter.lines(points, 7 * s.left() + 2, s.hue.with_alpha(0.9 * s.left()));
		s.painter.lines(points, 2.5 * s.left() + 0.8, WHITE.with_alpha(0.65 * s.left()));
	}
}

void shards(const Stroke& s) {
	int count = s.light ? 7 : 13;
	for (int i = 0; i < count; i++) {
		int64_t hash  = s.hash("shard|%s|%d", i);
		double  angle = TAU * i / count + static_cast<double>(hash % 100) / 400;
		double  far   = s.reach * (0.18 + s.k * (0.65 + static_cast<double>(hash % 500) / 1000)), wide = 0.075 * s.reach * s.left();
		Vec2    way{std::cos(angle), std::sin(angle)}, side{-way.y, way.x}, at = s.middle + way * far;
		s.painter.polygon({at + way * (1.8 * wide), at + side * wide, at - side * wide}, s.hue.with_alpha(0.85 * s.left()));
	}
	s.circle(0.1 + 0.5 * s.k, 3, WHITE.with_alpha(0.4 * s.left()));
}

void pillar(const Stroke& s) {
	double half = s.reach * (0.42 - 0.14 * s.k) * (s.light ? 0.55 : 1);
	auto   column = [&](double wide, double alpha, const Colour& colour) {
		for (int i = 1; i <= SOFT; i++) {  // the middle is brightest and reaches farthest
			double part = wide * i / SOFT;
			s.painter.rectangle({s.middle.x - part, 0, 2 * part, s.size.y * (1 - 0.3 * i / SOFT * (1 - s.k))}, colour.with_alpha(alpha / SOFT * 1.4 * s.left()));
		}
	};
	column(half, 0.34, s.hue);
	if (!s.light) column(0.34 * half, 0.42, WHITE);
	s.circle(0.2 + 0.6 * s.k, 8 * s.left() + 2, s.hue.with_alpha(0.8 * s.left()));
}

void hollow(const Stroke& s) {
	s.circle(1.1 - 0.95 * s.k, 12 * s.left() + 2, s.hue.with_alpha(0.9 * s.left()));
	s.circle(0.14 * s.left(), 6 * s.left() + 1, {0.04, 0, 0.08, 0.7 * s.left()});
}

void blast(const Stroke& s) {
	for (int i = 0; i < 4; i++) s.circle(0.1 + 1.35 * clamp(s.k - 0.07 * i, 0, 1), 16 * s.left() + 2, s.hue.with_alpha(0.9 * s.left() * (1 - 0.18 * i)));
	s.painter.disc(s.middle, 0.24 * s.reach * s.left() * s.left(), WHITE.with_alpha(0.4 * s.left()));  // fades, so that monsters in the middle can still be seen
	if (double band = 0.14 * s.size.y * (1 - smoothstep(0, 0.55, s.k)); band > 0.5) s.bands(band, DARK);  // opens again
}

constexpr struct {
	std::string_view name;
	void (*draw)(const Stroke&);
} SHAPES[] = {
	{"burst", [](const Stroke& s) { rings(s, 2); }},
	{"ring", [](const Stroke& s) { rings(s, 3); }},
	{"slash", slash}, {"spike", spike}, {"jolt", jolt}, {"shard", shards}, {"pillar", pillar}, {"void", hollow}, {"ult", blast},
};

// Draws rays from `near` to `far`, both as shares of the reach.
void rays(const Stroke& s, int count, double turn, double near, double far, double width, double alpha) {
	for (int i = 0; i < count; i++) {
		double angle = TAU * i / count + turn;
		Vec2   way   = Vec2{std::cos(angle), std::sin(angle)} * s.reach;
		s.painter.line(s.middle + way * near, s.middle + way * far, width, s.hue.with_alpha(alpha));
	}
}

void charge(const Stroke& s, bool quiet) {
	double c = s.k;
	s.bands(0.14 * s.size.y * c, DARK);
	if (quiet) return;
	if (!s.light) s.painter.rectangle({{0, 0}, s.size}, {0, 0, 0.02, 0.34 * c});
	double far = 1.35 - 1.05 * c;
	rays(s, s.light ? 6 : 14, -1.2 * c, std::max(far - 0.26 * (0.4 + c), 0.1), far, 2 + 5 * c, 0.3 + 0.55 * c);
	s.painter.disc(s.middle, 0.06 * s.reach * c * c, WHITE.with_alpha(0.8 * c));
}

void strike(const Stroke& s, std::string_view shape, int tier, bool quiet) {
	if (quiet) return s.circle(0.15 + 0.85 * s.k, 4, s.hue.with_alpha(0.5 * s.left()));
	auto* row = std::find_if(std::begin(SHAPES), std::end(SHAPES), [&](auto& known) { return known.name == shape; });
	s.painter.push();
	s.painter.tint({1, 1, 1, 0.25 + 0.2 * tier});  // pale, because the blow itself shows where it lands
	row->draw(s);
	bool ult = shape == "ult";
	if (shape != "void" && shape != "ring" && tier > 0) {
		double might = 0.55 + 0.22 * tier, near = (0.1 + 0.55 * s.k) * might;
		rays(s, ult ? (s.light ? 7 : 20) : (s.light ? 5 : 14), 0.6 * s.k, near, near + 0.3 * s.left() * might, 7 * s.left() + 1.5, 0.75 * s.left());
	}
	s.painter.pop();
	if (!s.light && ult) s.soft_bands(0.14 * s.size.y, s.hue.with_alpha(0.5 * s.left()));
}

}  // namespace

SkillBanner::SkillBanner(Ui& ui, Frame& frame, const Platform& platform)
	: _frame(frame), _platform(platform), _layer(ui.layer(Layers::SKILL_BANNER)), _canvas(_layer.add<Canvas>([this](Painter& painter) { paint(painter); })) {
	_canvas.place  = Place::whole();
	_canvas.group  = "headline";
	_layer.visible = false;
}

void SkillBanner::play(const std::string& title, const std::string& sub, std::optional<Colour> colour, std::string_view element, int tier) {
	begin({.title = title, .sub = sub, .hue = colour.value_or(SkillImpact::hash_color(title)), .shape = SkillImpact::shape_of(element),
	       .tier = std::clamp(tier, 0, SkillImpact::TIER_MAX), .life = LIFE});
}

void SkillBanner::play_ultimate(const std::string& title, const std::string& sub, std::optional<Colour> colour) {
	double charge = SkillImpact::ult_charge_sec(_platform.light_gfx);
	begin({.title = title, .sub = sub, .hue = colour.value_or(SkillImpact::hash_color(title)), .shape = "ult",
	       .tier = SkillImpact::TIER_MAX, .charge = charge, .life = charge + ULT_LIFE});
}

void SkillBanner::set_sub(const std::string& sub) {
	if (_now) _now->sub = sub;
}

void SkillBanner::begin(Show show) {
	_now           = std::move(show);
	_layer.visible = true;
	_frame.tween(*this, "show")
		.run(_now->life, [this](double k) { _now->t = k * _now->life; }, Ease::Linear)
		.then().call([this] {
			_now.reset();
			_layer.visible = false;
		});
}

void SkillBanner::paint(Painter& painter) const {
	if (!_now || _layer.ui().needs_pointer()) return;  // somebody reads a window
	Vec2   size  = _canvas.size();
	bool   quiet = _platform.juice_level <= 0;
	Stroke stroke{painter, size, size * 0.5, std::max(size.x, size.y) / 2, 0, _now->hue, _platform.light_gfx, _now->title};
	double main = (_now->t - _now->charge) / (_now->life - _now->charge);  // below 0 while the ultimate is being charged
	stroke.k    = main < 0 ? _now->t / _now->charge : clamp(main, 0, 1);
	stroke.reach *= 0.55 + 0.15 * _now->tier;  // smaller for weak skills, which are used every few seconds
	if (main < 0) charge(stroke, quiet);
	else strike(stroke, _now->shape, _now->tier, quiet);
	write(painter, main);
}

// The skill's name stands near the top, between the corners of the HUD: below it are the banner for a new level and the
// monster that the player is fighting. On a phone held upright the first free place is right above the horizon.
void SkillBanner::write(Painter& painter, double main) const {
	const bool   ult   = _now->ult();
	const Vec2   size  = _canvas.size();
	const auto   gap   = HudLayout::gap(size);
	const double small = size.y < 500 || gap.whole ? 2 / 3.0 : 1;  // on phones
	const double under = (ult ? 78 : 60) * small;                  // px from the name to the line below it
	auto fitting = [&](const std::string& text, int tall, int outline) { return TextFit::fit_size(text, gap.width() - 2 * outline, tall); };
	auto line    = [&](const std::string& text, Vec2 middle, Vec2 stretch, int tall, int outline, const Colour& colour, double alpha) {
		int size = fitting(text, tall, outline);
		painter.push();
		painter.tint({1, 1, 1, alpha});
		painter.zoom(stretch, middle);
		painter.text(text, middle, {.size = size, .colour = colour, .outline = outline * size / tall, .outline_colour = {0.05, 0.03, 0.08, alpha},
		                            .align = Align::Centre, .upright = Align::Centre});
		painter.pop();
	};
	const int    tall  = int((ult ? 88 : 66) * small);  // whole multiples of the pixel font's own size
	const double wide  = TextFit::text_width(_now->title, fitting(_now->title, tall, 14));
	const Vec2   at{gap.middle(wide), (gap.whole ? 0.47 : 0.13) * size.y};
	const Colour title = _now->hue.lightened(0.25);
	if (main < 0) {
		double left = 1 - _now->t / _now->charge, e = 1 - left * left * left;
		return line(_now->title, at - Vec2{220 * (1 - e), 0}, {blend(1.45, 1, e), blend(0.7, 1, e)}, tall, 14, title, e);
	}
	const double most = std::max(2 * std::min(at.x - gap.left, gap.right - at.x) / (wide + 28), gap.whole ? 1 : 1.1);  // a name that is wider would cover the health bar
	double left = 1 - clamp(main, 0, 1), pop = std::min(1 + left * left * 0.8, most), alpha = 1 - smoothstep(0.55, 1, main);
	line(_now->title, at, Vec2{pop}, tall, 14, title, alpha);
	if (!_now->sub.empty()) line(_now->sub, at + Vec2{0, under * pop + 10 * left}, Vec2{pop}, int(33 * small), 10, {1, 0.92, 0.6}, alpha);
}
