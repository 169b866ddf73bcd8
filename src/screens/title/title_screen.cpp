#include "screens/title/title_screen.h"

#include "core/text.h"
#include "engine/window/browser.h"
#include "net/servers.h"
#include "rules/settings/platform.h"
#include "screens/title/title_network.h"
#include "screens/widgets/even_letters.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* BUILD_TAG = "1판 · 1월 1일";

constexpr Colour GOOD{0.66, 0.94, 0.7}, BAD{1, 0.66, 0.6}, HINT{0.7, 0.87, 1}, GOLD{1, 0.84, 0.42};
constexpr double WIDTH = 640, SETTING = 360;  // px, of a character's row and of a setting
constexpr double SECOND_TAP = 0.5;          // s; another tap so soon meant what stood here before, perhaps that one plays with fingers
constexpr double LOW = 640;                 // px; on a lower screen, and when there is much to show, everything is closer together

struct Switch {
	void (*turn)(Platform&);
	std::string (*text)(const Platform&);
};
const Switch SWITCHES[] = {
	{[](Platform& p) { p.toggle(); },
	 [](const Platform& p) { return std::string(p.hint("조작: 컴퓨터 — 눌러서 폰으로 바꾸기", "조작: 폰 — 눌러서 컴퓨터로 바꾸기")); }},
	{[](Platform& p) { p.cycle_gfx(); },
	 [](const Platform& p) { return fill("그래픽: %s — 눌러서 %s", p.gfx_level_name(), GraphicsPresets::ladder_name(p.gfx_step() + 1)); }},
	{[](Platform& p) { p.toggle_auto_gfx(); },
	 [](const Platform& p) { return fill("끊길 때 저절로 가볍게: %s — 눌러서 바꾸기", p.auto_gfx ? "켬" : "끔"); }},
	{[](Platform& p) { p.cycle_brightness(); },
	 [](const Platform& p) { return fill("화면 밝기: %s — 눌러서 바꾸기", Platform::brightness_name(p.brightness)); }},
	{[](Platform& p) { p.cycle_juice(); },
	 [](const Platform& p) { return fill("연출 세기(흔들림·번쩍임): %s — 눌러서 바꾸기", Platform::juice_name(p.juice_level)); }},
};
constexpr size_t AUTOMATIC = 2;  // the automatic quality, which is of no use when the processor draws

constexpr const char* HELP_TOUCH =
	"게임은 20초마다 저절로 저장된다 · 창을 닫아도 저장된다\n"
	"왼쪽 화면을 누른 채 밀면 걷고, 오른쪽 화면을 끌면 둘러본다\n"
	"오른쪽 아래 버튼 — 때리기 · 스킬 · 점프 · 말걸기 · 물약 · 막기(방패)";
constexpr const char* HELP_PAD =
	"게임패드로도 된다! 왼쪽 스틱 걷기 · 오른쪽 스틱 둘러보기\n"
	"Ⓐ 점프 · Ⓧ 때리기 · Ⓑ 말걸기 · Ⓨ 스킬 · L3 달리기 · LT 막기·구르기\n"
	"시작 가방 · 뒤로 창닫기 · 십자키 순간이동/도감/스킬창/채팅";
constexpr const char* HELP_KEYS =
	"게임은 20초마다 저절로 저장된다 · 창을 닫아도 저장된다\n"
	"이동 WASD · 공격 좌클릭 · 막기·구르기 우클릭(또는 E) · 스킬 Q · 대화 Enter\n"
	"가방 I · 스킬창 K · 전직 J · 집짓기 B · 농사 G · 몸짓 4 · 신호 5";

constexpr const char* CREDITS = "모라칸 마을 사람들\n\n글꼴 — 갈무리 (SIL 오픈 폰트 라이선스)\n그림 · 소리 · 음악 — 이 게임이 켜질 때마다 직접 만든다";

}  // namespace

TitleScreen::TitleScreen(Ui& ui, Game& game, Net& net, Servers& servers)
	: _ui(ui), _game(game), _servers(servers), _layer(&ui.layer(Layers::TITLE)), _board(ui, game.platform) {
	_layer->hides_world   = true;
	_layer->frees_pointer = true;
	_layer->pointer       = Pointer::Takes;
	_layer->add<Fill>(Colour{0.09, 0.12, 0.17}).place = Place::whole();
	if (auto village = load_picture(game.folders.in_package("assets/ui/title_bg.jpg"))) _layer->add<Image>(village, Vec2{0, 0}, Image::Cover).place = Place::whole();
	_layer->add<Fill>(Colour{0.02, 0.03, 0.06, 0.3}).place = Place::whole();

	auto& scroll  = _layer->add<Scroll>(0);
	_page         = &scroll;
	_above        = &scroll.add<Gap>(0);
	_column       = &scroll.add<Column>(12);
	_column->fit  = Align::Centre;

	auto line = [](int size, const Colour& colour) { return UiStyle::text(size, colour, Align::Centre, true); };
	TextStyle golden = line(58, GOLD);
	golden.shadow      = {0, 0, 0, 0.5};
	golden.shadow_down = 5;
	golden.outline     = 8;
	golden.outline_colour = {0.16, 0.08, 0.03, 0.95};
	_title = &_column->add<Label>("모라칸 RPG", golden);
	_column->add<Label>("당신의 이름은 오늘도 잘못 불린다", line(17, Tok::INK_TITLE));
	_column->add<Label>(BUILD_TAG, line(14, Tok::INK_SUB));
	_breath[0] = &_column->add<Gap>(0);

	_slots = &_column->add<SlotList>(game);
	_slots->continued.connect(*this, [this](std::string slot) { continue_game(slot); });
	_slots->new_wanted.connect(*this, [this] { start_new(); });
	_slots->deleted.connect(*this, [this](std::string who, bool gone) {
		say(fill(gone ? "[%s]를 지웠다." : "[%s]를 못 지웠어. 다시 해보자.", who), gone ? GOOD : BAD);
		if (gone) slot_deleted(who);
	});
	_message = &_column->add<Label>("혼자 해도 되고, 친구랑 같이 해도 된다", line(15, HINT));
	_network = &_column->add<TitleNetwork>(_board, net, servers, game.platform);
	_slots->fit = _network->fit = Align::Centre;
	_network->said.connect(*this, [this](std::string text, bool good) { say(text, good ? GOOD : BAD); });
	_network->started.connect(*this, [this](std::string news) { net_started(news); });
	_network->turned.connect(*this, [this] {
		_turned_for = 0;
		lay_out();
		begin_somewhere();
	});
	_breath[1] = &_column->add<Gap>(0);
	_foot      = &_column->add<Column>(8);
	build_settings();

	BoxStyle board  = UiStyle::panel_plate();
	_help           = &_foot->add<Panel>(board).add<Label>("", TextStyle{.size = 14, .outline = 0, .align = Align::Centre, .wrap = true});
	write_settings();

	ui.resized.connect(*this, [this](Vec2) { lay_out(); });
	ui.input.listen(*this, [this](const Event& event) { return hear(event); }, Layers::TITLE);
	ui.input.listen(*this, [this](const Event& event) { return _turned_for < SECOND_TAP && _ui.taps_again(event); }, Input::UI_FIRST + 1);
	_board.closed.connect(*this, [this] { begin_somewhere(); });
	lay_out();
	game.platform.release_mouse();
}

TitleScreen::~TitleScreen() {
	_board.close();
	_servers.stop_browsing();
	_layer->remove();
}

void TitleScreen::say(const std::string& text, const Colour& colour) {
	TextStyle style = _message->style;
	style.colour    = colour;
	_message->style = style;
	_message->text  = text;
	_page->show(*_message);
}

// Puts the focus on a button for players with keys or a gamepad. Fingers need none.
void TitleScreen::begin_somewhere() {
	if (!_network->is_open()) return _slots->rebuild();
	if (!_game.platform.mobile || !_ui.input.pads.empty()) _network->first().take_focus();
}

// ---- settings

void TitleScreen::build_settings() {
	_settings = &_foot->add<Grid>(2, Vec2{8, 6});
	_settings->fit = Align::Centre;
	ButtonStyle style = UiStyle::button(Tok::BODY);
	style.clip        = true;
	for (auto& row : SWITCHES) {
		auto& button = _settings->add<Button>("", [this, &row] {
			row.turn(_game.platform);
			write_settings();
		}, style);
		_switches.push_back(&button);
	}
	_switches[AUTOMATIC]->visible = !_game.platform.is_software_renderer();
	_small = _switches;
	_small.push_back(&_settings->add<Button>("만든 사람 보기", [this] { show_credits(); }, style));
}

void TitleScreen::write_settings() {
	for (size_t i = 0; i < _switches.size(); i++) _switches[i]->text = SWITCHES[i].text(_game.platform);
	const std::string help = _game.platform.mobile ? HELP_TOUCH : !_ui.input.pads.empty() ? HELP_PAD : HELP_KEYS;
	_help->text = help + (Browser::forgets() ? "\n이 브라우저는 오래 안 들어오면 저장한 것을 지운다 · 일주일에 한 번은 들르자!" : "");
}

// ---- layout

void TitleScreen::lay_out() {
	Vec2   screen = _ui.size();
	Rect   safe   = UiStyle::safe_area(_ui);
	double room   = safe.size.x - 48, width = std::min(WIDTH, room);
	_page->place     = Place::at(safe.at + Vec2{12}, safe.size - Vec2{24});
	_slots->visible  = _foot->visible = !_network->is_open();
	_slots->min_size = _network->min_size = Vec2{width, 0};

	double setting = SETTING;
	for (auto& button : _small) setting = std::max(setting, _ui.font.width(*button->text, Tok::BODY) + button->style->normal.margin.both().x);
	const int columns  = std::clamp(int(room / (setting + 8)), 1, 3);
	setting            = std::min(room, setting);
	_settings->columns = columns;
	for (auto& button : _settings->children()) button->min_size = Vec2{setting, _game.platform.mobile ? Tok::TOUCH_MIN : 38};

	auto unused  = [&] { return screen.y - 24 - _column->min_height(_column->min_width()) + 2 * _breath[0]->min_size->y; };
	_column->gap = 8;
	if (screen.y < LOW || unused() < 0) _column->gap = 4;
	double free   = unused();
	double breath = std::clamp(std::floor(free / 4), 0.0, 24.0);
	for (Gap* gap : _breath) gap->min_size = Vec2{0, breath};
	_above->min_size = Vec2{0, std::max(0.0, std::floor((free - 2 * breath) * 0.45))};
}

void TitleScreen::tick(double seconds) {
	if (std::floor(_age) != std::floor(_age + seconds) && _slots->visible) _slots->look_again();
	_age += seconds;
	_turned_for += std::min(seconds, 0.1);  // during a long frame nobody sees anything new
	if (!std::exchange(_begun, true)) _network->begin();  // not in the constructor, because nobody listens to our signals then
	_network->tick();
	_slots->tick(seconds);
	even_letters(_small, Tok::BODY);
	_title->scale = 1 + 0.02 * std::sin(1.6 * _age);
	lay_out();
}

// ---- credits

void TitleScreen::show_credits() {
	Scroll& board = _board.open("만든 사람", 520);
	board.gap     = Tok::GAP_L;
	board.add<Label>(CREDITS, UiStyle::text(17, Tok::INK_BODY, Align::Centre, true));
	board.add<Button>("닫기", [this] { _board.close(); }, UiStyle::button(22, {0, 48})).take_focus();
	_board.place();
}

bool TitleScreen::hear(const Event& event) {
	if (event.kind == Event::PadsChanged) write_settings();
	const bool pad = event.kind == Event::PadDown, back = event.tapped(Key::Escape) || (pad && event.pad_button == PadButton::B);
	if ((pad || event.kind == Event::PadsChanged) && !back && !_ui.focused()) begin_somewhere();  // the last button that was pressed may have gone
	if (!back) return false;
	if (_board.is_open()) _board.close();
	else if (_network->is_open()) _network->close();
	else return _slots->keep();
	return true;
}
