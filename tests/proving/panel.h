// Every widget once, in Korean: two boards side by side, to look at and to try.
#pragma once
#include "engine/ui/forms.h"
#include "engine/ui/painter.h"
#include "engine/ui/ui.h"

namespace Proving {

inline std::shared_ptr<Texture> apple() {
	const char* rows[] = {"....b...", "...bgg..", ".rrbrr..", "rrrrrrr.", "rwrrrrr.", "rrrrrrr.", ".rrrrr..", "..r.r..."};
	auto picture = std::make_shared<Texture>(8, 8);
	picture->smooth = false;
	for (int y = 0; y < 8; y++)
		for (int x = 0; x < 8; x++) {
			char c = rows[y][x];
			picture->set(x, y, c == 'r' ? Colour{0.85, 0.2, 0.2} : c == 'g' ? Colour{0.35, 0.75, 0.3} : c == 'b' ? Colour{0.45, 0.3, 0.2}
			                 : c == 'w' ? Colour{1, 0.8, 0.8} : CLEAR);
		}
	return picture;
}

inline void fill_left(Column& column) {
	column.add<Label>("모라칸 RPG", TextStyle{.size = 44, .colour = {1, 0.85, 0.45}, .outline = 12, .align = Align::Centre, .shadow = {0, 0, 0, 0.5}, .shadow_down = 4});
	column.add<Label>("당신의 이름은 오늘도 잘못 불린다", TextStyle{.size = 17, .outline = 5, .align = Align::Centre});
	column.add<Gap>(6);
	ButtonStyle big = column.theme().button;
	big.size        = 22;
	big.min_size    = {0, 48};
	auto& row = column.add<Row>(8);
	big.align = Align::Start;
	row.add<Button>("▶ 철수  Lv.12", nullptr, big).grow = true;
	row.add<Button>("", nullptr, big).icon = apple();
	big.align = Align::Centre;
	column.add<Button>("+ 새 캐릭터 만들기", nullptr, big).take_focus();
	column.add<Button>("칸이 꽉 참 (하나 지우면 만들 수 있다)", nullptr, big).disabled = true;
	auto& field = column.add<Field>("닉네임 (1~12글자)", 12);
	field.text  = "모험가 뷁";
	column.add<Field>("초대 코드");
	auto& pair = column.add<Row>(8);
	pair.add<NumberBox>(12.5, 0.0, 99.0, 0.5).grow = true;
	pair.add<Check>("예 / 아니오", true);
	pair.add<Choice>(std::vector<std::string>{"낡은 검 (old_sword)", "횃불 (torch)"}).grow = true;
	auto& lines = column.add<Field>();
	lines.rows  = 3;
	lines.text  = "여러 줄을 쓸 수 있는 칸이다.\n한글도 잘 보인다.";
	column.add<Label>("게임은 20초마다 저절로 저장된다 · 창을 닫아도 저장된다. 왼쪽 화면을 누른 채 밀면 걷고, 오른쪽 화면을 끌면 둘러본다.",
	                  TextStyle{.size = 14, .wrap = true});
}

inline void fill_right(Column& column) {
	column.add<Label>("가방", column.theme().head_label);
	const struct { const char* text; double height, value; Colour colour; } bars[] = {
		{"체력 84 / 120", 22, 0.7, {0.788, 0.231, 0.275}}, {"다음 레벨까지 38%", 18, 0.62, {0.98, 0.8, 0.22}}, {"필살기 준비 끝!", 18, 1, {1, 0.48, 0.12}}};
	for (auto& b : bars) {
		BarStyle style{{.fill = Colour{b.colour.r * 0.18, b.colour.g * 0.18, b.colour.b * 0.18, 0.72}, .border = {0, 0, 0, 0.55}, .border_width = 1, .radius = 4},
		               {.fill = b.colour, .border = b.colour.lightened(0.38), .border_width = {0, 1, 0, 0}, .radius = 4}};
		auto& bar = column.add<Bar>(b.height, style);
		bar.value = b.value;
		bar.add<Label>(b.text, TextStyle{.size = int(b.height) - 6, .outline = 4, .align = Align::Centre, .upright = Align::Centre});
	}
	auto& grid = column.add<Grid>(9, Vec2{4, 4});
	for (int i = 0; i < 18; i++) {
		auto& cell = grid.add<Panel>(BoxStyle{.fill = {0.1, 0.12, 0.16, 0.9}, .border = {0.35, 0.38, 0.45}, .border_width = 1, .radius = 4, .margin = 4});
		cell.min_size = {42, 42};
		if (i % 4 == 0) cell.add<Image>(apple());
		if (i == 4) cell.add<Label>("12", TextStyle{.size = 12, .outline = 4, .align = Align::End, .upright = Align::End});
	}
	auto& list = column.add<Scroll>(4);
	list.grow  = true;
	for (auto* text : {"낡은 검 — 35골드", "나무 방패 — 40골드", "밧줄 — 3골드", "꿀 — 7골드", "가죽 장화 — 60골드", "횃불 — 5골드", "물약 — 12골드", "말린 고기 — 8골드", "낚싯대 — 90골드"}) {
		auto& row = list.add<Button>(text);
		row.icon  = apple();
		row.icon_size = {24, 24};
		ButtonStyle left = row.style;
		left.align = Align::Start;
		row.style  = left;
	}
	auto& canvas = column.add<Canvas>([](Painter& p) {
		p.circle({40, 36}, 30, 3, {0.9, 0.7, 0.3});
		p.arc({40, 36}, 22, -PI, -0.3, 7, {0.92, 0.16, 0.14});
		p.polygon({{100, 60}, {125, 12}, {150, 60}}, {0.56, 0.85, 0.6});
		p.disc({190, 36}, 24, {0.4, 0.6, 0.9, 0.7});
		p.dashed({230, 12}, {330, 60}, 3, 8, {1, 1, 1});
		p.lines({{340, 60}, {360, 15}, {380, 50}, {400, 20}}, 2, {1, 0.8, 0.4});
		p.push();
		p.turn(-0.2, {215, 40});
		p.text("북쪽", {215, 30}, {.size = 18, .outline = 6});
		p.pop();
	});
	canvas.min_size = {410, 72};
}

struct Boards {
	Layer& layer;
	Panel &left, &right;
};

inline Boards boards(Ui& ui) {
	auto& layer = ui.layer(Layers::TITLE);
	layer.frees_pointer = true;
	auto& row  = layer.add<Row>(24);
	row.place  = Place::whole({40, 24});
	auto& left = row.add<Panel>();
	auto& right = row.add<Panel>();
	left.grow = right.grow = true;
	fill_left(left.add<Column>(10));
	fill_right(right.add<Column>(8));
	return {layer, left, right};
}

}  // namespace Proving
