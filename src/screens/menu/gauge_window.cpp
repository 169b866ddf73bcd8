// A marker runs along a bar, and the player must stop it in the middle. Picking pockets and shooting at apples work like
// this.
#include "core/wall_clock.h"
#include "engine/ui/painter.h"
#include "engine/ui/widgets.h"
#include "rules/game.h"
#include "rules/people/steal.h"
#include "rules/player/player.h"
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"
#include "screens/menu/wishes.h"

namespace {

class GaugeBar : public Element {
public:
	GaugeBar(Element* parent, const TrialGauge::Kind& kind, const WallClock& clock, std::shared_ptr<double> shown)
		: Element(parent), _kind(kind), _clock(clock), _begun(clock.seconds()), _shown(std::move(shown)) {
		min_size = {440, 34};
	}

protected:
	void paint(Painter& painter) override {
		const Vec2 size = on_screen().size;
		*_shown = TrialGauge::pos(_kind, _clock.seconds() - _begun);  // the marker as the player sees it: their press is judged by this
		painter.rectangle({{0, 0}, size}, {0.1, 0.1, 0.14});
		painter.rectangle({{size.x * (0.5 - _kind.half), 0}, {size.x * _kind.half * 2, size.y}}, {0.3, 0.75, 0.35});
		painter.rectangle({{clamp(size.x * *_shown - 3, 0, size.x - 6), 0}, {6, size.y}}, {1, 0.85, 0.25});
	}

private:
	const TrialGauge::Kind& _kind;
	const WallClock&        _clock;
	double                  _begun;
	std::shared_ptr<double> _shown;
};

Page gauge(const Desk& desk, std::string_view kind_id, std::string title, std::string note, std::function<void(bool hit)> stopped) {
	const TrialGauge::Kind& kind  = TrialGauge::info(kind_id);
	auto                    shown = std::make_shared<double>(0);
	return {
		.title = std::move(title),
		.snug  = true,
		.build = [&desk, &kind, shown](Element& above_rows) { above_rows.add<GaugeBar>(kind, desk.game.clock, shown); },
		.rows  = [&desk, &kind, shown, note, stopped](const Page::Asked&) {
			return Rows::List{
				{.text = "[멈춰!]", .press = [&desk, &kind, shown, stopped] { const bool hit = TrialGauge::is_hit(kind, *shown); desk.windows.close(); stopped(hit); }},
				Rows::note("노란 막대가 초록 칸에 들어왔을 때 [멈춰!]"),
				Rows::note(note),
				{.text = "← 그만두기", .press = [&desk] { desk.windows.close(); }},
			};
		},
	};
}

}  // namespace

Page apple_window(const Desk& desk, int streak) {
	return gauge(desk, "apple", fill("궁수 시험 — 사과 쏘기 (%d/%d)", streak, TrialGauge::APPLE_NEED),
		fill("교관 머리 위에 사과가 놓였다. 초록 칸이 아주 좁다!\n%d번 연속 맞히면 합격. 한 번 빗맞히면 처음부터.", TrialGauge::APPLE_NEED), [&desk, streak](bool hit) {
			int         now   = streak;
			const Tried tried = TrialGauge::shoot_apple(desk.game.player, now, hit);
			show_outcome(desk, tried);
			if (!tried.passed) desk.windows.open(apple_window(desk, now));
		});
}

Page steal_window(const Desk& desk, const std::string& npc, const std::string& name) {
	return gauge(desk, "steal", fill("소매치기 — %s", name),
		fill("지금까지 성공 %d번.\n실패하면 들켜요. 하루에 %d번 들키면 붙잡혀 갑니다!", Steal::successes(desk.game.player.state), Steal::BUST_AT), [&desk, npc, name](bool hit) {
			const Steal::Theft theft = Steal::attempt(desk.game.player, npc, name, hit);
			show_outcome(desk, theft);
			desk.game.player.check_job_unlocks();
			if (theft.busted) desk.wishes.steal_busted(Steal::WHY);
		});
}
