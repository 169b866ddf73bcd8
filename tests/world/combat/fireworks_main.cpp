// Plays every effect alone, as twelve frames in a row: at noon and at night, on paving, grass and snow.
// fireworks FOLDER [light|0|1|2] [part of a name …]
// "banners" holds the banner of each element; "screens" the longest names on every screen. Give Xvfb 1920x1080 for them.
#include "../whole_world.h"
#include "actors/effects/effects.h"
#include "core/text.h"
#include "engine/draw/renderer.h"
#include "models/beings/monster.h"
#include "rules/feel/skill_impact.h"
#include "screens/overlays/fanfare_banner.h"
#include "screens/overlays/skill_banner.h"
#include "world/combat/popups.h"

#include <cstdio>
#include <fstream>

namespace {

constexpr int FRAMES = 12, WIDE = 480, HIGH = 330;  // px of one frame

struct Range {
	Effects& effects;
	Popups&  popups;
	Node&    target;  // a monster's body; its middle
	Vec3     at;
	int      frame;   // of 60 a second
};

Colour element(std::string_view name) { return SkillImpact::color_of({std::string(name)}, ""); }

// What a skill of this element and tier does where it strikes.
void skill(Range& r, std::string_view name, int tier) {
	if (r.frame) return;
	r.effects.skill(r.at + Vec3{-2.5, 0, 1.5}, r.at, std::string(name), tier, element(name));
	if (SkillImpact::wants_scorch(tier)) r.effects.scorch(r.at, SkillImpact::scorch_size(tier), SkillImpact::scorch_color(name), SkillImpact::scorch_seed(1), name == "blunt");
	r.popups.damage(r.at, 128, element(name), Popups::Big);
}

constexpr struct {
	const char* name;
	double      seconds;
	void (*play)(Range&);  // each frame
} EFFECTS[] = {
	{"hit_spark", 0.3, [](Range& r) { if (!r.frame) r.effects.burst("hit_spark", r.at, 0.7); }},
	{"crit_spark", 0.4, [](Range& r) { if (!r.frame) r.effects.burst("crit_spark", r.at); }},
	{"death_poof", 1.1, [](Range& r) { if (!r.frame) r.effects.burst("death_poof", r.at); }},
	{"slam_dust", 0.9, [](Range& r) { if (!r.frame) r.effects.burst("slam_dust", r.at), r.effects.burst("debris", r.at); }},
	{"ult_nova", 0.9, [](Range& r) { if (!r.frame) r.effects.burst("ult_nova", r.at); }},
	{"ring", 0.4, [](Range& r) { if (!r.frame) r.effects.ring(r.at, 2.4); }},
	{"nova", 0.55, [](Range& r) { if (!r.frame) r.effects.nova(r.at, 5, {1, 0.82, 0.25}); }},
	{"flash_light", 0.2, [](Range& r) { if (!r.frame) r.effects.flash_light(r.at, element("fire"), 3); }},
	{"scorch", 8.2, [](Range& r) { if (!r.frame) r.effects.scorch(r.at, 2.7, SkillImpact::scorch_color("fire"), 1); }},
	{"scorch_crack", 8.2, [](Range& r) { if (!r.frame) r.effects.scorch(r.at, 4, SkillImpact::scorch_color("blunt"), 1, true); }},
	{"level_pillar", 1.25, [](Range& r) { if (!r.frame) r.effects.level_pillar(r.at); }},
	{"trail", 0.4, [](Range& r) {
		if (r.frame > 12) return;
		double angle = 2.4 - r.frame * 0.33;
		Vec3   way{std::cos(angle), 0.25 * std::sin(angle * 2), std::sin(angle)};
		r.effects.trail_push(r.at + way * 1.5, r.at + way * 0.5, {0.95, 0.97, 1});
	}},
	{"remains", 6, [](Range& r) {
		r.target.visible = false;
		if (!r.frame) r.effects.remains(r.at, {0.45, 0.45, 0.5}, "wolf", "forest_wolf"), r.effects.burst("death_poof", r.at);
	}},
	{"motes", 0.8, [](Range& r) {
		r.target.visible = false;
		static Node* who = nullptr;
		if (!r.frame) who = &r.target.scene()->root().make<Node>("Earner", r.at + Vec3{-3, 0.3, 0});
		if (!r.frame) r.effects.motes(r.at, *who, 300, 100);
	}},
	{"number", 0.75, [](Range& r) { if (!r.frame) r.popups.damage(r.at, 37, {1, 0.95, 0.8}); }},
	{"numbers_of_ten", 0.75, [](Range& r) {
		if (r.frame) return;
		for (int i = 0; i < 10; i++) r.popups.damage(r.at + Vec3{i % 5 * 0.8 - 1.6, 0, i / 5 * -1.2}, 100 + 37 * i, {1, 0.82, 0.25}, Popups::Huge);
	}},
	{"fire_1", 0.6, [](Range& r) { skill(r, "fire", 1); }},
	{"fire_3", 0.6, [](Range& r) { skill(r, "fire", 3); }},
	{"ice_3", 0.6, [](Range& r) { skill(r, "ice", 3); }},
	{"lightning_3", 0.6, [](Range& r) { skill(r, "lightning", 3); }},
	{"holy_3", 0.6, [](Range& r) { skill(r, "holy", 3); }},
	{"dark_3", 0.6, [](Range& r) { skill(r, "dark", 3); }},
	{"slash_3", 0.6, [](Range& r) { skill(r, "slash", 3); }},
	{"pierce_3", 0.6, [](Range& r) { skill(r, "pierce", 3); }},
	{"blunt_3", 0.6, [](Range& r) { skill(r, "blunt", 3); }},
	{"wind_1", 0.6, [](Range& r) { skill(r, "wind", 1); }},
	{"poison_1", 0.9, [](Range& r) { skill(r, "poison", 1); }},
	{"heal_1", 0.9, [](Range& r) { skill(r, "heal", 1); }},
	{"emotion_1", 0.9, [](Range& r) { skill(r, "emotion", 1); }},
};

constexpr struct {
	const char* name;
	Vec3        at;
	int         season;
} GROUNDS[] = {{"paving", {9, 0, 17}, 0}, {"grass", {-40, 0, 84}, 0}, {"snow", {-40, 0, 84}, 3}};

void save(const std::string& path, const Texture& picture) { std::ofstream(path, std::ios::binary) << png_bytes(picture); }

// Puts a picture into a sheet.
void paste(Texture& sheet, const Texture& picture, int x, int y) {
	for (int row = 0; row < std::min(picture.height, sheet.height - y); row++)
		std::copy_n(&picture.rgba[static_cast<size_t>(row * picture.width) * 4], static_cast<size_t>(picture.width) * 4, &sheet.rgba[static_cast<size_t>((y + row) * sheet.width + x) * 4]);
}

struct Show {
	WholeWorld  whole;
	Renderer    renderer{&whole.font};
	World&      world = *whole.world;
	Scene&      scene = world.stage.scene;
	CameraNode& eye   = scene.root().make<CameraNode>("Spectator");

	explicit Show(const std::string& level) : whole(level, {.size = {1280, 720}}) {
		eye.fov = 60;
		eye.far = world.stage.gfx.far_plane;
	}

	// The whole window, halved.
	Texture window() {
		scene.camera = &eye;
		Vec2 size    = whole.window.device_size();
		whole.ui.layout();
		renderer.draw(scene, world.stage.quality, static_cast<int>(size.x), static_cast<int>(size.y));
		whole.ui.draw();
		auto    full = whole.window.photograph();
		Texture half(full->width / 2, full->height / 2);
		for (int y = 0; y < half.height; y++)
			for (int x = 0; x < half.width; x++) {
				auto pixel = [&](int u, int v) { return full->get(2 * x + u, 2 * y + v); };
				half.set(x, y, pixel(0, 0).mixed(pixel(1, 0), 0.5).mixed(pixel(0, 1).mixed(pixel(1, 1), 0.5), 0.5));
			}
		return half;
	}

	Texture frame() {
		scene.camera = &eye;
		renderer.draw(scene, world.stage.quality, WIDE, HIGH);
		return Renderer::read_back(WIDE, HIGH);
	}

	void stand(const Vec3& at) {
		Vec3 ground = world.stage.terrain.snap(at);
		world.warps.go(ground + Vec3{0, 0, 30});
		whole.run(200);
		Vec3 from = ground + Vec3{1.6, 2.1, 4}, way = ground + Vec3{0, 0.8, 0} - from;
		eye.at(from);
		eye.turn({std::atan2(way.y, std::hypot(way.x, way.z)), std::atan2(-way.x, -way.z), 0});
	}
};

// Each element in a row: four moments of its banner.
Texture banners(Show& show) {
	SkillBanner banner{show.whole.ui, show.whole.frame, show.whole.game.platform};
	constexpr const char* ELEMENTS[] = {"fire", "ice", "lightning", "holy", "dark", "slash", "pierce", "blunt"};
	Texture sheet(640 * 4, 360 * 9);
	for (int row = 0; row < 9; row++) {
		bool ult = row == 8;
		if (ult) banner.play_ultimate("필살! 그림자 연격", "7마리 × 1280 피해!", Colour{1, 0.82, 0.25});
		else banner.play("불꽃 회오리 베기", "128 피해!", element(ELEMENTS[row]), ELEMENTS[row], row % 4);
		for (int i = 0, frame = 0; i < 4; i++) {
			for (int until = ult ? 14 + i * 22 : 3 + i * 13; frame < until; frame++) show.whole.run(1);
			paste(sheet, show.window(), 640 * i, 360 * row);
		}
		show.whole.run(120);
	}
	return sheet;
}

// Skill, ultimate and level-up at once, on each screen.
Texture screens(Show& show) {
	SkillBanner   banner{show.whole.ui, show.whole.frame, show.whole.game.platform};
	FanfareBanner fanfare{show.whole.ui, show.whole.frame, show.whole.game.platform};
	Texture       sheet(960 * 2, 540 * 5);
	int           row = 0;
	for (Vec2 size : {Vec2{1920, 1080}, Vec2{1280, 720}, Vec2{800, 600}, Vec2{844, 390}, Vec2{390, 844}}) {
		show.whole.window.resize(size);
		for (int i = 0; i < 3; i++) {  // the display follows when a picture is shown
			show.whole.window.poll();
			show.whole.run(1);
			show.window();
			show.whole.window.show();
		}
		for (bool ult : {false, true}) {
			if (ult) banner.play_ultimate("필살! 그림자 연격", "12마리 × 12800 피해!", Colour{1, 0.82, 0.25});
			else banner.play("가나다라마바사아자차카", "허공을 갈랐다!", {}, "ice", 2);
			fanfare.play("레벨 업!  100", {"체력 1000 → 1010", "공격 100 → 102", "방어 50 → 51"});
			banner.set_sub("");
			show.whole.run(ult ? 50 : 20);
			paste(sheet, show.window(), 960 * ult, 540 * row);
			show.whole.run(180);
		}
		row++;
	}
	return sheet;
}

}  // namespace

int main(int count, char** words) {
	if (count < 2) return std::fprintf(stderr, "usage: fireworks FOLDER [light|0|1|2] [part of a name …]\n"), 2;
	std::string              folder = words[1], level = "1";
	std::vector<std::string> parts(words + 2, words + count);
	if (!parts.empty() && (parts[0] == "light" || parts[0].size() == 1)) level = parts[0], parts.erase(parts.begin());
	auto wanted = [&](std::string_view name) {
		return parts.empty() || std::any_of(parts.begin(), parts.end(), [&](auto& part) { return contains(name, part); });
	};
	std::filesystem::create_directories(folder);

	Show show(level);
	if (show.whole.window.headless()) return std::fprintf(stderr, "no display: run it under Xvfb\n"), 1;
	show.whole.game.platform.juice_level = 0.6;

	show.stand(GROUNDS[1].at);
	show.whole.set_time(0, 12);
	for (auto& [name, draw] : {std::pair{"banners", &banners}, {"screens", &screens}})
		if (wanted(name)) save(fill("%s/%s_%s.png", folder, level, name), draw(show));
	show.whole.window.resize({1280, 720});

	std::map<std::string, Texture> sheets;
	int                            row = 0;
	for (auto& ground : GROUNDS)
		for (double hour : {12.0, 23.0}) {
			show.stand(ground.at);
			for (auto& effect : EFFECTS) {
				if (!wanted(effect.name)) continue;
				Texture& sheet = sheets.try_emplace(effect.name, WIDE * FRAMES, HIGH * 6).first->second;
				show.whole.set_time(ground.season, hour);
				show.whole.run(2);
				auto     wolf  = monster(show.whole.models, "forest_wolf", {0.45, 0.45, 0.5});
				Vec3     floor = show.world.stage.terrain.snap(ground.at);
				wolf->at(floor + Vec3{0, wolf->number("foot_offset"), 0});
				Node& target = show.scene.root().add(std::move(wolf));
				int   last   = static_cast<int>(effect.seconds * 60);
				for (int frame = 0, taken = 0; frame <= last && taken < FRAMES; frame++) {
					Range range{show.world.effects, show.world.popups, target, floor + Vec3{0, 0.5, 0}, frame};
					effect.play(range);
					show.whole.run(1);
					if (frame * (FRAMES - 1) < taken * last) continue;
					paste(sheet, show.frame(), WIDE * taken++, HIGH * row);
				}
				target.remove_now();
				show.whole.run(10, 1);
			}
			row++;
		}
	for (auto& [name, sheet] : sheets) save(fill("%s/%s_%s.png", folder, level, name), sheet);
}
