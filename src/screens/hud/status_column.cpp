#include "screens/hud/status_column.h"

#include "core/text.h"
#include "engine/frame/frame.h"
#include "rules/character/buffs.h"
#include "rules/character/surroundings.h"
#include "rules/combat/ultimate.h"
#include "rules/dungeon/run_tracker.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/player/titles.h"
#include "rules/settings/creative.h"
#include "rules/settings/hud_layout.h"
#include "rules/settings/platform.h"
#include "screens/menu/item_text.h"
#include "screens/widgets/text_fit.h"
#include "screens/widgets/ui_style.h"
#include "screens/widgets/words.h"
#include "sound/sfx.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int    SMALLEST_QUEST = 13;  // px
constexpr int    PORTRAIT = 32, SHEET = 16, ICON_GAP = 6;
constexpr double SIGN           = 26;
constexpr double LOW_SCREEN     = 820;  // px: on a lower screen everything is closer together

constexpr Colour WHITE{}, COOLING{1, 0.72, 0.62}, READY{0.86, 0.92, 1}, GOOD{0.72, 1, 0.72}, BAD{1, 0.62, 0.55}, WAITING{0.7, 0.7, 0.7};

void recolour(Label& label, const Colour& colour) {
	TextStyle style = label.style;
	style.colour    = colour;
	label.style     = style;
}

}  // namespace

StatusColumn::StatusColumn(Element* parent, const HudLinks& links) : Panel(parent, UiStyle::hud_panel()), _links(links) {
	_stack = &add<Column>(4);
	auto& head = _stack->add<Row>(ICON_GAP);
	head.add<Image>(links.icons.panel_icon("status", PORTRAIT), Vec2{PORTRAIT, PORTRAIT}).smooth = false;
	auto& names = head.add<Column>(0);
	_name       = &names.add<Label>("", UiStyle::text(22, Tok::INK_TITLE));
	_standing   = &names.add<Label>("", UiStyle::text(16, WHITE));
	_hp  = add_bar(22, Tok::BAR_HP, 14);
	_exp = add_bar(18, {0.98, 0.8, 0.22}, 12);
	_ult = add_bar(18, {1, 0.48, 0.12}, 12);
	_ult.bar->visible = false;  // hidden until the ultimate is being charged
	_ult.bar->tint    = WAITING;
	auto& errand = _stack->add<Row>(ICON_GAP);
	auto& sheet  = errand.add<Image>(links.icons.panel_icon("quest", SHEET), Vec2{SHEET, SHEET});
	sheet.smooth = false;
	sheet.fit    = Align::Start;
	_quest       = &errand.add<Label>("", UiStyle::text(16, WHITE));
	toasts = &_stack->add<ToastStack>(links.game.data, links.icons);
	_skill = &add_line(READY);
	_net   = &add_line({0.72, 0.92, 1});
	_guard = &add_line({1, 0.92, 0.45});
	_signs = &_stack->add<Row>(Tok::GAP_XS);
	_buffs = &add_line(GOOD);
	for (Element* element : std::initializer_list<Element*>{_net, _guard, _signs, _buffs}) element->visible = false;
}

Label& StatusColumn::add_line(const Colour& colour) { return _stack->add<Label>("", UiStyle::text(Tok::BODY, colour)); }

StatusColumn::TextBar StatusColumn::add_bar(double height, const Colour& colour, int size) {
	BarStyle style = UiStyle::bar(colour);
	style.back.fill.a   = 0.72;
	style.back.border.a = 0.55;
	auto&     bar  = _stack->add<Bar>(height, style);
	TextStyle text = UiStyle::text(size, WHITE, Align::Centre);
	text.upright   = Align::Centre;
	return {&bar, &bar.add<Label>("", text)};
}

void StatusColumn::place_in(const Rect& frame, Vec2 screen, double lowest) {
	bool low      = screen.y < LOW_SCREEN;
	_screen       = screen;
	_stack->gap   = low ? 2 : 4;
	BoxStyle box  = style;
	box.margin    = {11, low ? 5.0 : 9.0};
	style         = box;
	place         = Place::at(frame.at, {frame.size.x, 0});
	_inner        = std::max(90.0, frame.size.x - 26);
	const double news = toasts->visible ? toasts->min_height(_inner) : 0, all = min_height(frame.size.x);
	_news_tall = lowest - frame.at.y - (all - news);
}

void StatusColumn::show_news(bool on) {
	_has_news = on;
	if (!on) toasts->visible = false;
}

void StatusColumn::write(Label& line, const std::string& text) {
	bool   beside_portrait = line.parent() != _stack;
	std::string lines = TextFit::wrap_text(text, _inner - (beside_portrait ? PORTRAIT + ICON_GAP : 0), line.style->size);
	line.text = replace_all(lines, " ·\n", "\n");
}

void StatusColumn::write(Label& line, const std::string& text, int size) {
	line.style = UiStyle::text(std::min(size, _largest), line.style->colour);
	write(line, text);
}

void StatusColumn::look() {
	write_name();
	write_bars();
	write_quest();
	write_skill();
	show_signs();
	if (_has_news) toasts->draw(_links.game.clock.seconds(), _inner, _news_tall);

	const Surroundings& around = _links.surroundings;
	_guard->visible = around.act == Act::Guard;
	if (_guard->visible) write(*_guard, fill("막는 중!  (%d%% 덜 아프다)", round_half_away(_links.game.player.block_ratio() * 100)), 20);
	_net->visible = !around.company.empty();
	write(*_net, around.company, 15);
}

void StatusColumn::write_name() {
	const GameData&       data  = _links.game.data;
	const Player&         who   = _links.game.player;
	const CharacterState& state = who.state;
	std::string job = data.jobs.has(state.job) ? data.jobs.name_of(state.job) : "초보자";
	std::string name = Titles::decorate(state.name, Titles::current(state));
	_name->style     = UiStyle::text(TextFit::fits(name, _inner - PORTRAIT - ICON_GAP - TextFit::SAFETY_PX, Tok::HEAD) ? Tok::HEAD : Tok::BODY, Tok::INK_TITLE);
	write(*_name, name);
	write(*_standing, fill("%d레벨 %s · %d골드", state.level, job, who.wallet.gold));
}

void StatusColumn::write_bars() {
	const Player& who      = _links.game.player;
	double        progress = Leveling::progress(who.state, who.level_cap());
	_hp.bar->value  = who.hp_max > 0 ? clamp(double(who.hp) / double(who.hp_max), 0, 1) : 0;
	_hp.text->text  = fill("체력 %d / %d", who.hp, who.hp_max);
	_exp.bar->value = progress;
	_exp.text->text = Words::exp_text(static_cast<int>(std::floor(progress * 100)), who.max_level_reached());

	const Ultimate& blow = _links.game.ultimate;
	if (blow.ratio() > 0) _ult.bar->visible = true;
	_ult.bar->value = clamp(blow.ratio(), 0, 1);
	_ult.text->text = replace_all(blow.label(), "[R] ", _links.game.platform.hint("[R] ", "[필살기] ", "[L3 + R3] "));
	if (std::exchange(_ult_ready, blow.ready()) == blow.ready()) return;
	_ult.bar->tint = blow.ready() ? WHITE : WAITING;
	if (blow.ready()) pulse(*_ult.bar);
}

void StatusColumn::write_quest() {
	const Player&      who      = _links.game.player;
	const ActiveQuest& quest    = who.active_quest;
	const Platform&    platform = _links.game.platform;
	std::string        errand   = "[할 일 없음] 이장에게 가까이 가서 " + platform.hint("Enter", "[말걸기]"), how_to;
	if (!quest.empty()) {
		errand = fill("[%s] %s", quest.title, Words::progress_text(quest.progress, quest.count, Words::count_unit(quest.type)));
		how_to = QuestLog::how_to(quest, _links.game.data, who, platform.played_by());
	}
	std::string  goal = who.job_goal_line(platform.played_by());
	const int    most = HudLayout::quest_line_budget(_screen) + (goal.empty() ? 1 : 2);
	const double wide = _inner - SHEET - ICON_GAP;
	const auto   all  = [&] {
		Texts parts{errand, how_to, goal, RunTracker::line(who.state)};
		std::erase(parts, "");
		return join(parts, "\n");
	};
	const auto lines    = [&](const std::string& text) { return TextFit::line_count(TextFit::wrap_text(text, wide, SMALLEST_QUEST)); };
	const auto too_many = [&] { return lines(all()) - most; };
	// What is too long gives up its explanations: the job window promises that one always sees how far the goal is, and in a
	// dungeon one needs the line about its trials.
	if (too_many() > 0) goal = goal.substr(0, goal.find(" — ", goal.find_first_of("/?")));  // leaves "전사 3/30", or "???"
	if (too_many() > 0 && lines(errand) > 1) errand = replace_all(errand, quest.title, ItemText::short_name(quest.title));
	const std::string narrow = TextFit::wrap_text(how_to, wide - SMALLEST_QUEST, SMALLEST_QUEST);  // with room for a "…"
	if (too_many() > 0) how_to = replace_all(HudLayout::clamp_lines(narrow, lines(how_to) - too_many()), "\n…", "…");

	const auto fit = TextFit::wrap_within(all(), wide, HudLayout::quest_base_px(_screen), most - 1, SMALLEST_QUEST);  // rather small letters than one more line
	_largest      = fit.size < HudLayout::quest_base_px(_screen) ? fit.size : 99;
	_quest->style = UiStyle::text(fit.size, WHITE);
	_quest->text  = replace_all(fit.text, " —\n", "\n");
}

void StatusColumn::write_skill() {
	const Player&   who      = _links.game.player;
	const Platform& platform = _links.game.platform;
	double          left     = who.current_skill_cd();
	auto*           skill    = who.current_skill();
	std::string     tail     = !skill ? "" : left > 0 ? fill("  %.1f초", left) : "  준비!";
	write(*_skill, platform.hint("[Q] ", "[기술] ") + (skill ? skill->name : "없음") + tail, 16);
	recolour(*_skill, left > 0 ? COOLING : READY);

	std::string buffs = _links.game.buffs.line();
	write(*_buffs, buffs, 17);
	_buffs->visible = !buffs.empty();
	recolour(*_buffs, _links.game.buffs.has_bad() ? BAD : GOOD);
}

void StatusColumn::show_signs() {
	struct Sign { std::string_view glyph; bool lit; };
	std::vector<Sign> wanted;
	Player& who = _links.game.player;
	if (auto* skill = who.current_skill()) {
		bool magic = skill->tagged("fire") || skill->tagged("ice") || skill->tagged("bolt") || skill->tagged("magic");
		wanted.push_back({magic ? "magic" : "skill", who.current_skill_cd() <= 0});
	}
	for (auto& [id, left] : _links.game.buffs.active()) {
		const Buff* buff = Buffs::info(id);
		wanted.push_back({buff ? Icons::buff_glyph_kind(buff->kind, buff->good) : "magic", true});
	}

	std::string key;
	for (auto& sign : wanted) key += std::string(sign.glyph) + (sign.lit ? "+" : "-");
	if (key == _signs_shown) return;
	_signs_shown = key;
	_signs->clear();
	_signs->visible = !wanted.empty();
	for (auto& sign : wanted) {
		auto& picture  = _signs->add<Image>(_links.icons.glyph(sign.glyph, int(SIGN)), Vec2{SIGN, SIGN});
		picture.smooth = false;
		if (!sign.lit) picture.tint = {0.5, 0.5, 0.55, 0.75};
	}
}

void StatusColumn::pulse(Bar& bar) {
	_links.sfx.play("coin", -5, 1.25);
	_links.frame.tween(bar, "pulse")
		.run(0.1, [&bar](double k) { bar.scale = 1 + 0.06 * k; }, Ease::BackOut)
		.run(0.1, [&bar](double k) { bar.tint = {1 + k, 1 + k, 1 + 0.6 * k}; })
		.then()
		.run(0.22, [&bar](double k) { bar.scale = 1.06 - 0.06 * k; })
		.run(0.22, [&bar](double k) { bar.tint = {2 - k, 2 - k, 1.6 - 0.6 * k}; });
}
