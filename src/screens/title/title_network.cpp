#include "screens/title/title_network.h"

#include "net/net.h"
#include "net/room_code.h"
#include "net/servers.h"
#include "rules/settings/platform.h"
#include "screens/widgets/even_letters.h"
#include "screens/widgets/ui_style.h"

namespace {

constexpr Colour CODE_GOLD{1, 0.84, 0.42}, GREEN{0.6, 0.95, 0.65}, REDDISH{1, 0.7, 0.62};
constexpr int LETTERS = 20;  // px
constexpr const char* BY_PAD = "게임패드로 쓰기: Ⓐ로 시작, ▲▼ 글자 바꾸기, ▶ 다음 글자, ◀ 지우기, Ⓐ로 끝";

TextStyle small(int size, const Colour& colour) { return UiStyle::text(size, colour, Align::Centre, true); }

Field& add_field(Element& parent, const char* hint, int longest, std::string_view letters) {
	auto& field      = parent.add<Field>(hint, longest);
	field.by_pad     = letters;
	field.style.size = 17;
	field.min_size   = Vec2{0, Tok::TOUCH_MIN};
	return field;
}

}  // namespace

TitleNetwork::TitleNetwork(Element* parent, TitleBoard& board, Net& net, Servers& servers, const Platform& platform)
	: Column(parent, 8), _board(board), _net(net), _servers(servers), _list(board, net, servers, platform) {
	_room            = &add<Row>(8);
	_room_text       = &_room->add<Label>("", small(16, GREEN));
	_room_text->grow = true;
	_room_text->fit  = Align::Centre;
	_room->add<Button>("방에서 나가기", [this] {
		_net.leave();
		said("방에서 나왔어. 이제 혼자 한다.", true);
	}, UiStyle::button(17, {130, Tok::TOUCH_MIN}));

	_code_row   = &add<Row>(Tok::GAP_L);
	_code_row->align = Align::Centre;
	_code       = &_code_row->add<Label>("", small(40, CODE_GOLD));
	_code->style = UiStyle::text(40, CODE_GOLD, Align::Centre);
	_code->fit  = Align::Centre;
	_code_row->add<Button>("복사", [this] { copy_code(); }, UiStyle::button(20, {90, 44})).fit = Align::Centre;

	_friends       = &add<Button>("", [this] { open(); }, UiStyle::button(22, {0, 48}));
	_ways          = &add<Column>(8);
	_ways->visible = false;
	add_pair("인터넷 방 만들기", &TitleNetwork::host_online, "초대 코드로 들어가기", &TitleNetwork::join_online);
	_code_field = &add_field(*_ways, "초대 코드 여섯 글자 (예: ABC234)", 8, RoomCode::CHARS);
	_code_field->entered.connect(*this, [this] { join_online(); });
	if (!platform.is_web()) {
		_ways->add<Label>("아래는 같은 와이파이(집 안)에서만 되는 길이다", small(14, Tok::INK_SUB));
		add_pair("방 만들기", &TitleNetwork::host_here, "친구 방 들어가기", &TitleNetwork::join_here);
		_ways->add<Button>("공개 서버 고르기 (10개)", [this] { _list.open(); }, UiStyle::button(20, {0, 44}));
		_address = &add_field(*_ways, "친구 방 주소 (예: 192.168.0.5)", 0, "1234567890.:");
		_address->entered.connect(*this, [this] { join_here(); });
	}
	_ways->add<Button>("← 돌아가기", [this] { close(); }, UiStyle::button(20, {0, 48}));
	servers.list_changed.connect(*this, [this] { count_friends(); });
	count_friends();

	_list.failed.connect(*this, [this](std::string reason) { fail(reason); });
	_list.entered.connect(*this, [this](std::string server, bool ours) {
		_tried = {};
		if (!ours) return succeed(fill("%s에 들어갔다! 이어하기나 새로 시작을 누르자.", server), fill("%s에 들어갔다.", server));
		succeed(fill("%s를 내가 열었다! 친구도 이 서버로 들어오면 만난다.", server), fill("%s를 열었다.", server));
		show_addresses(fill("%s를 열었다!", server));
	});
	net.join_failed.connect(*this, [this](std::string reason) { fail(reason); });
	tick();
}

void TitleNetwork::add_pair(const char* left, void (TitleNetwork::*act_left)(), const char* right, void (TitleNetwork::*act_right)()) {
	auto&       pair  = _ways->add<Row>(10);
	ButtonStyle style = UiStyle::button(LETTERS, {0, Tok::TOUCH_MIN});
	style.clip        = true;  // both are as wide as half the column
	_pairs.push_back(&pair.add<Button>(left, [this, act_left] { (this->*act_left)(); }, style));
	_pairs.push_back(&pair.add<Button>(right, [this, act_right] { (this->*act_right)(); }, style));
	for (auto& button : pair.children()) button->grow = true;
}

void TitleNetwork::begin() {
	if (!_net.alone()) return;  // already in a room: the title came back because a save couldn't be read
	const std::string code = RoomCode::in_page(_net.page_address());
	if (code.empty()) {
		if (_servers.can_browse()) _servers.start_browsing();  // looks for servers in the local network: a row tells how many people play there
		return;
	}
	_code_field->text = code;
	said(fill("친구 방(%s)으로 들어가는 중…", code), true);
	join_online();
}

void TitleNetwork::open() {
	_ways->visible    = true;
	_friends->visible = false;
	turned();
}

void TitleNetwork::close() {
	_ways->visible = false;
	tick();
	turned();
}

void TitleNetwork::count_friends() {
	int players = 0;
	for (auto& row : _servers.rows()) players += row.open ? row.players : 0;
	_friends->text = players ? fill("친구랑 같이 하기 (가까이에 %d명)", players) : "친구랑 같이 하기";
}

void TitleNetwork::tick() {
	_friends->visible = _net.alone() && !is_open();
	even_letters(_pairs, LETTERS);
	_list.tick();
	for (Field* field : {_code_field, _address})
		if (field) field->tooltip = ui().input.pads.empty() ? "" : BY_PAD;
	_room->visible = !_net.alone();
	if (!_net.alone()) _room_text->text = _net.connected() ? _net.status_text() : "길을 찾는 중…";
	if (_on_the_way && _net.connected()) {
		_on_the_way = false;
		said("친구 방에 들어갔다! 이어하기나 새로 시작을 누르자.", true);
	}
	// Shows the room's current code. It can change when somebody else has already taken it, and it disappears when the
	// room is gone.
	const std::string code = _net.role() == Net::Host ? _net.room_code() : "", before = _code->text;
	_code_row->visible = !code.empty();
	if (code == before) return;
	_code->text = code;
	if (*_code_field->text == before) _code_field->text = code;
}

void TitleNetwork::fail(const std::string& reason) {
	said(reason.empty() ? "안 됐어." : reason, false);
	if (!_tried) return;
	if (!is_open()) open();
	_tried->take_focus();
}

void TitleNetwork::succeed(const std::string& news, const std::string& told) {
	_on_the_way = false;
	close();
	said(news, true);
	started(told);
}

void TitleNetwork::set_out(const std::string& told) {
	succeed("들어가는 중… 이어하기나 새로 시작을 눌러 게임을 켜자.", told);
	_on_the_way = true;
}

// ---- over the internet

void TitleNetwork::host_online() {
	_tried    = {};
	auto room = _net.host_online();
	if (!room) return fail(room.reason);
	_code_field->text = room.code;
	succeed("인터넷 방을 만들었다! 친구에게 아래 여섯 글자를 알려 줘", fill("인터넷 방을 열었다. 초대 코드는 %s", room.code));
}

// An address contains dots and a code doesn't, so both work in either field.
void TitleNetwork::join_online() {
	if (const std::string written = _code_field->typed(); _address && contains(written, ".")) {
		_address->text = written, _code_field->text = "";
		return join_here();
	}
	_tried = _code_field;
	if (auto room = _net.join_online(_code_field->typed()); !room) return fail(room.reason);
	set_out("친구의 인터넷 방에 들어갔다.");
}

void TitleNetwork::copy_code() {
	ui().window.set_clipboard(_net.invitation());
	said("복사했어! 친구에게 붙여넣기 해 줘", true);
}

// ---- at home

void TitleNetwork::host_here() {
	_tried    = {};
	auto room = _net.host_game();
	if (!room) return fail(room.reason);
	succeed(fill("방을 만들었다! 친구에게 이 주소를 알려줘 → %s", room.address), "방장이 되었다. 친구가 들어오면 알려줄게.");
	show_addresses("방을 만들었다!");
}

void TitleNetwork::join_here() {
	if (const std::string written = _address->typed(); !contains(written, ".") && !RoomCode::normalize(written).empty()) {
		_code_field->text = written, _address->text = "";
		return join_online();
	}
	_tried = _address;
	if (auto room = _net.join_game(_address->typed()); !room) return fail(room.reason);
	set_out("친구 방에 들어갔다.");
}

void TitleNetwork::show_addresses(const std::string& heading) {
	Scroll& board = _board.open(heading, 560);
	board.gap     = Tok::GAP_S;
	board.add<Label>("친구 노트북에서 [친구 방 들어가기] 칸에\n아래 주소를 그대로 적으면 들어와진다", small(16, Tok::INK_BODY));
	const auto addresses = _net.my_join_addresses();
	if (addresses.empty())
		board.add<Label>("어라, 와이파이에 안 붙어 있는 것 같아.\n노트북과 같은 와이파이에 연결하고 다시 열어 보자.", small(18, REDDISH));
	for (auto& address : addresses) board.add<Label>(address, small(34, GREEN));
	if (addresses.size() > 1) board.add<Label>("주소가 여러 개면 위에서부터 하나씩 해 보면 된다", small(14, Tok::INK_SUB));
	board.add<Label>(fill("친구가 못 들어오면 이 컴퓨터의 방화벽이 UDP %s번을 막는지 보자", ServerSlots::ports_text()), small(15, Tok::INK_BODY));
	board.add<Button>("알았어", [this] { _board.close(); }, UiStyle::button(22, {0, 48})).take_focus();
	_board.place();
}
