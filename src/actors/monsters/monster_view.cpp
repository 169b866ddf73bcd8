#include "actors/monsters/monster_view.h"

#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/frame/tween.h"
#include "models/beings/monster.h"
#include "models/beings/monster_tint.h"
#include "models/bricks/light_spots.h"
#include "rules/content/balance.h"
#include "rules/feel/juice.h"
#include "rules/monsters/poise.h"

#include <algorithm>

namespace {

constexpr double FLASH = 0.18, SQUASH = 0.18, RISES = 0.5;  // s
constexpr double SEEN = 80;                     // m: as Population::LOAD_PAD, the distance at which a zone gets its monsters
constexpr double BAR_SEEN = 15, NAME_SEEN = 8;  // m
constexpr double BAR_WIDE = 1.3, STRIP = 0.04;  // m: the width of the bar, and how far its upper strip is above its middle
constexpr double NAME_UP  = 0.32;               // m above the bar
constexpr Vec3   THIN     = {0.6, 1, 0.45};     // × the bar's size, for monsters that the player isn't fighting
constexpr double FOE_NAME = 1.5;                // × the size of other names
constexpr double MARK     = 0.75;                // m: the height of the danger mark
constexpr double ROW_GAP = 0.3;
constexpr int    ROWS    = 3;

constexpr Colour STRUCK = {1, 0.92, 0.92};

// How each kind of wind-up looks, so that players can tell them apart from afar.
constexpr double WHOLE_RING = 3.75;  // m
constexpr double FAINT = 0.22;       // how strong the sign of a monster is that won't be the next to strike
constexpr struct { Colour tint; double crouch, wide; const char* words = ""; } TELLS[] = {
	{{1, 0.2, 0.06}, 0.08, 6},                // strike: a fan before it
	{{1, 0.8, 0.25}, 0, 0.5},                 // shot: a line to the target
	{{1, 0.2, 0.12}, 0.22, 2.4},              // charge: arrows along its way
	{{0.72, 0.4, 1}, -0.12, 2 * WHOLE_RING, "도와줘!"},  // call: rings that spread
};

// How bodies without joints move: without this they would glide like chess pieces.
enum Gait : int { Hop, Waddle, Bob, Wriggle };

constexpr struct { std::string_view kind; MonsterSize size; Gait gait = Waddle; } BODIES[] = {
	{"rabbit", {0.95, 0.4}, Hop},   {"rodent", {0.85, 0.35}, Hop},  {"slime", {1.05, 0.55}, Hop},   {"frog", {0.95, 0.5}, Hop},
	{"bat", {0.85, 0.35}, Bob},     {"beast", {1.25, 0.5}},         {"treant", {3.4, 0.9}},         {"goblin", {1.4, 0.42}},
	{"skeleton", {1.85, 0.42}},     {"caster", {1.95, 0.5}},        {"golem", {2.7, 0.9}},          {"knight", {2.2, 0.6}},
	{"dragon", {2.8, 1.2}, Bob},    {"wyvern", {}, Bob},            {"fairy", {}, Bob},             {"wisp", {}, Bob},
	{"ghost", {}, Bob},             {"tentacle", {}, Wriggle},      {"snake", {}, Wriggle},         {"worm", {}, Wriggle},
	{"snail", {}, Wriggle},         {"fish", {}, Wriggle},          {"lizard", {}, Wriggle},        {"bug", {}, Hop},
	{"sheep", {}, Hop},             {"bird", {}, Hop},              {"scarecrow", {}, Hop},
};

// All parts of the bar are drawn on one square. Separate strips would slide apart when the monster turns.
std::shared_ptr<const ShaderCode> bar_code() {
	static const auto code = [] {
		ShaderCode bar{"monster_bar"};
		bar.unshaded  = true;
		bar.per_piece = {"float full", "float lag", "float poise", "float reels"};
		bar.fragment  = R"(
void surface(inout Surface s) {
	float y = 0.08 - uv.y * 0.24;  // m from the middle of the upper strip
	s.albedo = vec3(0.08, 0.08, 0.1);
	s.alpha  = 0.85;
	if (abs(y) < 0.0624) {
		if (uv.x < lag) s.albedo = vec3(0.8, 0.2, 0.2), s.alpha = 1.0;
		if (uv.x < full) s.albedo = full > 0.5 ? vec3(0.25, 0.85, 0.35) : full > 0.25 ? vec3(0.95, 0.8, 0.2) : vec3(0.9, 0.25, 0.25);
	} else if (y < -0.094) {
		s.alpha = uv.x < poise ? 1.0 : 0.0;
		s.albedo = reels > 0.5 ? vec3(1.0, 1.0, 0.85) : vec3(0.98, 0.8, 0.22);
	}
}
)";
		return std::make_shared<const ShaderCode>(std::move(bar));
	}();
	return code;
}

// The sign that a wind-up draws on the ground before the monster's feet, in metres. It fills up until the strike comes.
std::shared_ptr<const ShaderCode> sign_code() {
	static const auto code = [] {
		ShaderCode sign{"monster_sign"};
		sign.unshaded  = true;
		sign.per_piece = {"vec3 tint", "float kind", "float share", "float wide", "float deep", "float clear"};
		sign.fragment  = R"(
void surface(inout Surface s) {
	vec2  at  = vec2((uv.x - 0.5) * wide, uv.y * deep);
	float far = length(at), side = abs(at.x) / wide * 2.0;
	s.albedo  = tint;
	if (kind < 0.5) {  // its rim begins and ends at the monster's feet, so that one sees whose it is
		float inside = min(deep - far, 0.866 * at.y - 0.5 * abs(at.x));
		s.alpha = inside < 0.0 ? 0.0 : inside < 0.12 ? 0.95 : far < deep * share ? 0.36 : 0.1;
		if (inside < 0.12) s.albedo = mix(tint, vec3(1.0, 0.92, 0.75), 0.45);
	}
	else if (kind < 1.5) s.alpha = fract(at.y * 0.8 - share * 2.0) < 0.6 ? 0.9 : 0.0;
	else if (kind < 2.5) s.alpha = side > 0.9 ? 0.9 : fract((at.y + abs(at.x)) * 0.6 - share * 2.0) < 0.5 ? 0.42 : 0.1;
	else {
		far = length(uv - 0.5) * 2.0;
		s.alpha = far > 1.0 ? 0.0 : fract(far * 3.0 - share * 2.0) > 0.6 ? 0.6 : 0.1;
	}
	s.alpha *= clear;
}
)";
		return std::make_shared<const ShaderCode>(std::move(sign));
	}();
	return code;
}

// The mark over the head of whoever is about to strike: a road sign for danger. One tells it by its shape, whatever colours
// one can see.
std::shared_ptr<const ShaderCode> mark_code() {
	static const auto code = [] {
		ShaderCode mark{"monster_mark"};
		mark.unshaded = true;
		mark.fragment = R"(
void surface(inout Surface s) {
	vec2  at    = vec2(uv.x * 2.0 - 1.0, 0.7 - uv.y * 2.0);
	float edge  = max(-at.y, abs(at.x) * 0.866 + at.y * 0.5) - 0.5, soft = max(fwidth(edge), 0.001);
	float bar   = max(abs(at.x) - 0.06 - at.y * 0.08, abs(at.y - 0.2) - 0.24), dot_ = length(at + vec2(0.0, 0.22)) - 0.1;
	s.albedo = mix(vec3(1.0, 0.86, 0.1), vec3(0.05, 0.03, 0.03), smoothstep(soft, -soft, min(bar, dot_)));
	s.albedo = mix(s.albedo, vec3(0.88, 0.06, 0.05), smoothstep(-soft, soft, edge + 0.2));
	s.albedo = mix(s.albedo, vec3(1.0), smoothstep(-soft, soft, edge + 0.06));
	s.alpha  = smoothstep(soft, -soft, edge);
}
)";
		return std::make_shared<const ShaderCode>(std::move(mark));
	}();
	return code;
}

MaterialRef floating_material(std::shared_ptr<const ShaderCode> code, int priority) {
	auto made           = std::make_shared<Material>();
	made->shader        = std::move(code);
	made->blend         = Material::Blend::Alpha;
	made->cull          = Material::Cull::None;
	made->facing        = Material::Facing::CameraKeepScale;
	made->no_fog        = true;
	made->no_depth_test = true;
	made->priority      = priority;  // one for all bars, so that they are drawn together
	return made;
}

LabelNode& floating(Node& body, const char* name, const std::string& text, int size, double pixel, int outline, const Colour& colour, double y) {
	auto& label     = body.make<LabelNode>(name, text, Vec3{0, y, 0});
	label.font_size = size;
	label.pixel     = pixel;
	label.outline   = outline;
	label.colour    = colour;
	return label;
}

}  // namespace

MonsterSize monster_size(std::string_view id) {
	auto kind = monster_kind(id);
	for (auto& row : BODIES)
		if (row.kind == kind) return row.size;
	return {};
}

int    MonsterView::tag_row(std::string_view key) { return int(StableHash::fnv31("tag:" + std::string(key)) % ROWS); }
double MonsterView::tag_offset(std::string_view key) { return tag_row(key) * ROW_GAP; }

void MonsterView::build(Models& models, const Monster& record, const std::string& key, bool flat_shadow, double phase) {
	auto kind = monster_kind(record.id);
	for (auto& row : BODIES)
		if (row.kind == kind) _gait_kind = row.gait;
	_phase = phase;

	_pivot     = &_body.make<Node>("Pivot", Vec3{0, -_size.height / 2, 0});
	_pivot->turn({0, PI, 0});
	put_on(monster(models, record.id, monster_tint(record.id, record.difficulty)));

	_row       = tag_offset(key.empty() ? record.id : key);
	double up  = top() - _size.height / 2 + _row;
	_name     = &floating(_body, "Name", "", 48, 0.0038, 8, {}, 0);
	_name->gives_way              = true;
	name(record);

	_bar_y = up + 0.18;
	_bar   = &_body.make<MeshNode>("Bar", Form::square(BAR_WIDE, 0.24), floating_material(bar_code(), 60), Vec3{0, _bar_y, 0});
	_bar->showing = {false, BAR_SEEN, 0};
	_mark          = &_body.make<MeshNode>("Mark", Form::square(MARK, MARK), floating_material(mark_code(), 61));
	_mark->visible = false;
	_health       = &floating(_body, "Health", "", 26, 0.0045, 6, {}, 0);
	_health->showing.visibility_end = BAR_SEEN;
	_health->gives_way              = true;
	show_tag();

	auto paint      = std::make_shared<Material>();
	paint->shader   = sign_code();
	paint->blend    = Material::Blend::Alpha;
	paint->priority = 1;
	_sign          = &_body.make<MeshNode>("Sign", Form::square(1, 1), paint);
	_sign->showing = {false, 40, 0};
	_sign->visible = false;
	if (flat_shadow) {
		auto shadow = contact_shadow(models, std::max(0.25, _size.radius));
		shadow->at({0, BLOB_LIFT - _size.height / 2, 0});
		_body.add(std::move(shadow));
	}
}

void MonsterView::put_on(std::unique_ptr<Node> model) {
	model->at({0, model->number("foot_offset"), 0});
	_pose.bind(&_pivot->add(std::move(model)));
	_pivot->each([](Node& part) {
		if (auto* mesh = part.as<MeshNode>()) mesh->showing.visibility_end = SEEN;
	});
}

// Horns and crowns may reach higher than what collides.
double MonsterView::top() const { return std::max(_size.height, _pivot->bounds().high.y); }

void MonsterView::wear(std::unique_ptr<Node> model) {
	const double before = top();
	while (!_pivot->children().empty()) _pivot->children().back()->remove_now();
	_coats.clear();
	put_on(std::move(model));
	_bar_y += top() - before;
	show_tag();
}

void MonsterView::name(const Monster& record) {
	_name->text = fill(_scale > 1 ? "반짝 %s Lv.%d" : "%s Lv.%d", record.name.empty() ? record.id : record.name, record.level);
}

// ---- each step

void MonsterView::move(const Motion& motion, double step, double now, bool light) {
	lean(motion, step, now);
	show_sign(motion);  // decides how clear its warning is
	show_mark(motion);

	_flash = std::max(0.0, _flash - step);
	if (flash() > 0) tint(STRUCK, flash());
	else if (motion.winding >= 0) tint(TELLS[int(motion.tell)].tint, blend(0.2, 0.55, motion.winding) * _clear, 0.16 * _clear);
	else if (_tinted) tint(STRUCK, 0);

	_half = !_half;
	if (light && _half) return;
	pose(motion, light ? step * 2 : step, now);
}

// Leans the whole body: back and down while it winds up, forward when it strikes.
void MonsterView::lean(const Motion& motion, double step, double now) {
	double ahead = _pivot->at().z, pitch = _pivot->turn().x, roll = _pivot->turn().z;
	if (motion.reeling) {
		roll = std::sin(now * 12) * 0.22;
	} else {
		roll = blend(roll, 0, std::min(1.0, 8 * step));
	}
	if (motion.lunge >= 0) {
		ahead = std::sin(motion.lunge * PI) * 0.55;
		pitch = -std::sin(motion.lunge * PI) * 0.35;
	} else if (motion.winding >= 0) {
		ahead = move_toward(ahead, -0.22 * motion.winding, 2 * step);
		pitch = move_toward(pitch, 0.18 * motion.winding, 2 * step);
	} else if (motion.startled) {
		pitch = blend(pitch, -0.18, std::min(1.0, 10 * step));
	} else {
		ahead = move_toward(ahead, 0, 3 * step);
		pitch = move_toward(pitch, 0, 4 * step);
	}
	_pivot->at({0, _pivot->at().y, ahead});
	_pivot->turn({pitch, _pivot->turn().y, roll});
}

void MonsterView::pose(const Motion& motion, double step, double now) {
	_gait = AnimPose::gait_phase(_gait, motion.speed, step);
	double walks = clamp(motion.speed / 0.8, 0, 1), crouch = motion.winding >= 0 ? TELLS[int(motion.tell)].crouch * motion.winding : 0;

	double lift = 0, sway = 0, breath = std::sin((now + _phase) * 1.55) * 0.015;
	if (_pose.has_rig()) {
		auto pose = motion.lunge >= 0     ? AnimPose::attack_pose(motion.lunge, motion.speed)
		            : motion.winding >= 0 ? AnimPose::attack_pose(AnimPose::ATTACK_CONTACT * motion.winding, motion.speed)
		            : _flash > 0          ? AnimPose::hit_pose(_flash / FLASH)
		                                  : AnimPose::blend(AnimPose::idle_pose(now, _phase), AnimPose::walk_pose(_gait, motion.speed), walks);
		_pose.apply(pose, clamp(16 * step, 0, 1));
	} else {
		double s = std::sin(_gait);
		switch (_gait_kind) {
			case Hop:     lift = std::abs(s) * 0.24 * walks; breath += 0.05 * std::cos(2 * _gait) * -walks; break;
			case Waddle:  lift = std::abs(s) * 0.05 * walks; sway = 0.1 * s * walks; break;
			case Bob:     lift = 0.07 * (1 + std::sin((now + _phase) * 2.2)); break;
			case Wriggle: _pivot->turn_y(PI + 0.22 * s * walks); break;
		}
		if (!motion.reeling && motion.lunge < 0) _pivot->turn_z(sway);
	}
	_pivot->at({0, lift - _size.height / 2, _pivot->at().z});

	double squash = _squash > 0 ? 0.15 * _juice * (1 - eased(Ease::BackOut, 1 - _squash / SQUASH)) : 0;
	double low    = squash + crouch - breath;
	_pivot->scale(Vec3{1 + low / 2, (1 - low) * risen(), 1 + low / 2} * _scale);
}

void MonsterView::show_sign(const Motion& motion) {
	const bool shown = motion.winding >= 0, begins = shown && !_sign->visible;
	_sign->visible   = shown;
	if (!shown) return;
	auto&        tell = TELLS[int(motion.tell)];
	const bool   ring = motion.tell == Tell::Call;
	_clear = begins ? (motion.soon ? 1 : FAINT) : move_toward(_clear, motion.soon ? 1 : FAINT, 0.06);
	const double deep = ring ? tell.wide : motion.reach;
	if (begins && *tell.words) say(tell.words, 1.2, 0.0065);
	_sign->material->set("tint", tell.tint);
	_sign->material->set("kind", double(motion.tell));
	_sign->material->set("share", motion.winding);
	_sign->material->set("wide", tell.wide);
	_sign->material->set("deep", deep);
	_sign->material->set("clear", _clear);
	const double tilt = std::atan(motion.rises), middle = ring ? 0 : deep / 2;
	_sign->scale({tell.wide, 1, deep});
	_sign->turn({-tilt, 0, 0});
	_sign->at({0, 0.1 - _size.height / 2 + middle * std::sin(tilt), middle * std::cos(tilt)});
}

// Over its name. Monsters without a name have it close over their heads, where it is clear whose it is.
void MonsterView::show_mark(const Motion& motion) {
	_mark->visible = motion.warns;
	if (!motion.warns) return;
	const double size = _tag.size * (motion.soon ? 1 : 0.6), name = _tag.words == Tag::Foe ? 1.15 * NAME_UP + 0.2 : NAME_UP + 0.15;
	const double foot = _tag.words == Tag::None ? _bar_y - _row - 0.3 : _bar_y + _tag.lift + name * _tag.size;
	_mark->at({0, foot + MARK / 2 * size, 0});
	_mark->scale(size);
}

double MonsterView::over_name() const { return _bar_y + _tag.lift + 0.85 + (_mark->visible ? MARK * _tag.size : 0); }

// ---- each frame

void MonsterView::tick(double seconds) {
	_squash = std::max(0.0, _squash - seconds);
	if (_rising > 0) {  // also while it sleeps
		_rising = std::max(0.0, _rising - seconds);
		_pivot->scale(Vec3{1, risen(), 1} * _scale);
	}
	if (_lag != _full) {
		_lag = Juice::lag_toward(_lag, _full, seconds);
		show_bar();
	}
	if (_words_left > 0) {
		_words_left = std::max(0.0, _words_left - seconds);
		double share = 1 - _words_left / _words_time;
		_words->at({0, _bar_y + _tag.lift + 0.65 + 0.6 * share, 0});
		_words->colour.a = _words->outline_colour.a = 1 - share * share;
		_words->visible = _words_left > 0 && !_down;
	}
}

void MonsterView::health(int64_t hp, int64_t most, const Poise& poise) {
	_full         = most > 0 ? clamp(double(hp) / double(most), 0, 1) : 0;
	_hurt         = hp > 0 && hp < most;
	_health->text = fill("%d / %d", hp, most);
	_bar->material->set("poise", poise.ratio());
	_bar->material->set("reels", poise.staggered() ? 1.0 : 0.0);
	show_bar();
	show_tag();
}

void MonsterView::show_bar() {
	_bar->material->set("full", _full);
	_bar->material->set("lag", std::max(_lag, _full));
}

void MonsterView::tag(const Tag& tag) {
	if (tag == _tag) return;
	_tag = tag;
	show_tag();
}

void MonsterView::show_tag() {
	const bool   words = _tag.words != Tag::None;
	const double foot  = _bar_y + _tag.lift;
	const bool   foe   = _tag.words == Tag::Foe;
	_name->at({0, foot + (foe ? 1.15 : 1) * NAME_UP * _tag.size, 0});
	_bar->at({0, foot, 0});
	_health->at({0, foot + STRIP * _tag.size, 0});
	_name->scale((foe ? FOE_NAME : 1) * _tag.size);
	_bar->scale(words ? Vec3{_tag.size} : THIN * _tag.size);
	_health->scale(_tag.size);
	_health->room                 = BAR_WIDE * _tag.size;
	_name->showing.visibility_end = foe ? BAR_SEEN : NAME_SEEN;
	_name->visible   = words && !_down;
	_bar->visible    = _hurt && !_down;
	_health->visible = words && _bar->visible;
}

void MonsterView::struck(double juice) {
	_flash  = FLASH;
	_squash = SQUASH;
	_juice  = juice;
}

double MonsterView::flash() const { return _juice > 0 ? _flash / FLASH : 0; }

void MonsterView::notice(double scale) {
	constexpr double PIXEL = 0.0055;  // m: it must look smaller than the danger mark, which means a blow
	if (scale > 0 && !_bang) {
		_bang                 = &floating(_body, "Bang", "!", 72, PIXEL, 8, {1, 0.85, 0.2}, over_name());
		_bang->outline_colour = {0.2, 0.08, 0};
	}
	if (!_bang) return;
	_bang->visible = scale > 0;
	_bang->pixel   = PIXEL * scale;
}

void MonsterView::say(const std::string& words, double seconds, double pixel) {
	if (!_words) _words = &floating(_body, "Words", "", 52, 0.005, 12, {1, 0.92, 0.3}, _bar_y);
	_words->text  = words;
	_words->pixel = pixel;
	_words_left = _words_time = seconds;
}

void MonsterView::fall(double since) {
	if (!_down) {
		for (LabelNode* label : {_bang, _words})
			if (label) label->visible = false;
		_sign->visible = _mark->visible = false;
		_down          = true;
		show_tag();
	}
	_pivot->turn_z(AnimPose::death_tilt(since));
	_pivot->scale(Vec3{1, std::max(AnimPose::death_scale(since), 0.001), 1} * _scale);
}

void MonsterView::stand_up() {
	_down = false;
	_flash = _squash = 0;
	_lag = _full;
	tint(STRUCK, 0);
	_pivot->at({0, -_size.height / 2, 0});
	_pivot->turn({0, PI, 0});
	_rising = RISES;
	_pivot->scale(Vec3{1, risen(), 1} * _scale);
	show_tag();
}

double MonsterView::risen() const { return std::max(eased(Ease::Out, 1 - _rising / RISES), 0.001); }

void MonsterView::glitter() {
	_scale = Balance::RARE_SCALE;
	_pivot->scale(_scale);
	wear_own_coats();
	for (auto& coat : _coats) coat.emission = {1, 0.86, 0.45}, coat.glow = 0.3;  // the glitter doesn't hide a monster's own colour: one of ice still looks like ice
	tint(STRUCK, 0);
}

// ---- colours

void MonsterView::wear_own_coats() {
	if (!_coats.empty()) return;
	std::map<Material*, MaterialRef> copies;
	_pivot->each([&](Node& node) {
		auto* mesh = node.as<MeshNode>();
		if (!mesh || !mesh->material || !mesh->material->standard()) return;
		MaterialRef& copy = copies[mesh->material.get()];
		if (!copy) {
			copy = std::make_shared<Material>(*mesh->material);
			_coats.push_back({copy, copy->albedo, copy->emission, copy->emission_energy});
		}
		mesh->material = copy;
	});
}

// `glow`: in this colour, so that it shows in the dark, too; 0: it doesn't glow more than usual.
void MonsterView::tint(const Colour& to, double share, double glow) {
	_tinted = share > 0;
	if (_tinted) wear_own_coats();
	for (auto& coat : _coats) {
		coat.material->albedo          = coat.albedo.mixed(to.with_alpha(coat.albedo.a), clamp(share, 0, 1));
		coat.material->emission        = glow > 0 ? to : coat.emission;
		coat.material->emission_energy = glow > 0 ? glow : coat.glow;
	}
}
