#include "screens/overlays/perf_overlay.h"

#include "core/text.h"
#include "screens/widgets/ui_style.h"

static constexpr double REFRESH = 0.25;  // s

PerfOverlay::PerfOverlay(Ui& ui) : _layer(ui.layer(Layers::PERFORMANCE)) {
	auto& panel = _layer.add<Panel>(BoxStyle{.fill = Tok::BG_DEEP, .border = Tok::EDGE_BRASS, .border_width = 2, .radius = 6, .margin = {10, 8}});
	panel.place = Place::at(Vec2{12, 12});
	auto& row   = panel.add<Row>(Tok::GAP_S);
	_text       = &row.add<Label>("", UiStyle::text(Tok::SUB));
	UiStyle::close_button(row, [this] { close(); });
	_layer.visible = false;
	ui.input.listen(*this, [this](const Event& event) {
		if (!shown() || !event.tapped(Key::Escape)) return false;
		close();
		return true;
	}, RANK);
}

void PerfOverlay::tick(double frame_seconds, const std::function<Numbers()>& numbers) {
	_probe.push(frame_seconds * 1000);
	if (!shown() || (_wait -= frame_seconds) > 0) return;
	_wait = REFRESH;

	Numbers     n    = numbers();
	std::string text = _probe.line();
	if (n.draw_calls >= 0) text += fill("\n그리기 명령 %d · 삼각형 %s", n.draw_calls, short_count(n.triangles));
	text += fill("\n물건 %d개", n.nodes);
	if (n.monsters >= 0) text += fill("\n몬스터 %d마리 (깨어 있음 %d)", n.monsters, n.awake);
	text += fill("\n그림 품질 %s", n.level);
	if (!n.steps.empty()) text += "\n" + n.steps;
	_text->text = text;

	constexpr Colour GRADES[] = {Tok::GOOD, Tok::INK_BODY, Tok::ACCENT, Tok::WARN};
	TextStyle        style    = _text->style;
	style.colour = GRADES[PerfProbe::grade_level(_probe.avg_ms())];
	_text->style = style;
}

bool PerfOverlay::toggle() {
	_layer.visible = !shown();
	_wait          = 0;
	return shown();
}

void PerfOverlay::close() { _layer.visible = false; }

std::string PerfOverlay::short_count(int number) {
	if (number >= 1000000) return fill("%.1f백만", number / 1e6);
	if (number >= 1000) return fill("%.0f천", number / 1e3);
	return fill("%d", number);
}
