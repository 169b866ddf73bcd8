#include "screens/title/server_list.h"

#include "net/net.h"
#include "net/servers.h"
#include "rules/settings/platform.h"
#include "screens/widgets/even_letters.h"
#include "screens/widgets/ui_style.h"

static constexpr int    SERVER_LETTERS = 20;  // px
static constexpr Colour EMPTY{0.62, 0.7, 0.82};
static constexpr const char* TIP =
	"사람이 있는 서버는 들어가고, 빈 서버는 내가 열면서 이름도 직접 정한다\n"
	"혼자 하고 싶으면 X를 눌러 닫으면 된다\n"
	"친구가 열었는데 여기 안 보이면 → X로 닫고, 친구 화면에 크게 뜬 주소를\n"
	"   아래 [친구 방 주소] 칸에 그대로 적어서 들어가면 된다";

ServerList::ServerList(TitleBoard& board, Net& net, Servers& servers, const Platform& platform)
	: _board(board), _net(net), _servers(servers), _platform(platform) {
	servers.list_changed.connect(*this, [this] { write_rows(); });
	board.closed.connect(*this, [this] {
		_list = nullptr;
		_buttons.clear();
	});
}

double ServerList::row_height() const { return _platform.looks_like_touch() || _platform.mobile ? 62 : 46; }

void ServerList::open() {
	_servers.start_browsing();
	Scroll& list = _board.open("공개 서버 고르기", 600, true);
	_tip  = &list.add<Label>(TIP, UiStyle::text(14, Tok::INK_SUB, Align::Start, true));
	_list = &list;
	_rows = &list.add<Column>(4);
	_form = &list.add<Column>(Tok::GAP_S);
	ButtonStyle style = UiStyle::button(SERVER_LETTERS, {0, row_height()});
	style.align = Align::Start;
	style.clip  = true;
	for (int slot = 0; slot < ServerSlots::COUNT; slot++)
		_buttons.push_back(&_rows->add<Button>("", [this, slot] { pick(slot); }, style));
	show_rows();
}

void ServerList::close() {
	if (_list) _board.close();
}

void ServerList::tick() {
	if (_list) even_letters(_buttons, SERVER_LETTERS);
}

// Changes the texts of the existing rows, so that nothing moves away from under the pointer.
void ServerList::write_rows() {
	if (!_list) return;
	for (auto& row : _servers.rows()) {
		Button&     button = *_buttons[size_t(row.slot)];
		ButtonStyle style  = button.style;
		style.text      = row.open ? ServerSlots::crowd_color(row.players) : EMPTY;
		button.style    = style;
		button.text     = row.text;
		button.disabled = row.full;
	}
}

void ServerList::show_rows() {
	_form->visible = false;
	_rows->visible = _tip->visible = true;
	write_rows();
	_board.place();
}

void ServerList::pick(int slot) {
	const auto row  = _servers.rows()[size_t(slot)];
	const auto name = ServerSlots::name_of(slot, row.name);
	if (row.full) return failed(fill("%s는 꽉 찼어. 다른 서버로 가자.", name));
	if (!row.open) return ask_name(slot);
	if (auto room = _net.join_server(slot, row.host, row.name); !room) return failed(room.reason);
	close();
	entered(name, false);
}

void ServerList::ask_name(int slot) {
	_form->clear();
	_form->add<Label>(fill("%s를 내가 연다!\n서버 이름을 정하자 (%d글자까지)", ServerSlots::slot_label(slot), ServerSlots::NAME_MAX_LETTERS),
	                  UiStyle::text(20, Tok::INK_BODY, Align::Start, true));
	_name             = &_form->add<Field>(ServerSlots::default_name_of(slot), int(ServerSlots::NAME_MAX_LETTERS));
	_name->style.size = 22;
	_name->min_size   = Vec2{0, row_height()};
	_name->entered.connect(*this, [this, slot] { host(slot); });
	_form->add<Button>("이 이름으로 열기", [this, slot] { host(slot); }, UiStyle::button(20, {0, row_height()}));
	_form->add<Button>("← 서버 목록으로", [this] { show_rows(); }, UiStyle::button(20, {0, row_height()}));
	_form->add<Label>(fill("빈칸으로 두면 [%s]가 된다", ServerSlots::default_name_of(slot)), UiStyle::text(14, Tok::INK_SUB, Align::Start, true));
	_rows->visible = _tip->visible = false;  // a phone's keyboard covers the lower half
	_form->visible = true;
	_board.place();
	_name->take_focus();
	_list->show(*_name);
}

void ServerList::host(int slot) {
	const std::string typed = _name->typed();
	if (auto room = _net.host_server(slot, typed); !room) {
		show_rows();
		return failed(room.reason);
	}
	close();
	entered(ServerSlots::name_of(slot, typed), true);
}
