#include "net/net.h"

#include "core/sha256.h"
#include "core/text.h"
#include "net/lan_addresses.h"
#include "net/relay_frames.h"
#include "net/room_code.h"
#include "rules/game.h"
#include "rules/player/codex.h"
#include "rules/player/player.h"
#include "rules/player/titles.h"
#include "rules/settings/creative.h"
#include "rules/social/chat.h"
#include "rules/social/guild.h"

#include <algorithm>

static constexpr double BUBBLE_TIME  = 4;     // s
static constexpr double KICK_DELAY   = 0.3;   // s; the message must get out before the line is cut
static constexpr double ASK_AGAIN    = 3;     // s
static constexpr double LOOKS_EVERY  = 0.5;   // s between two looks at oneself
static constexpr double SCORE_EVERY  = 5, SCORE_EVERY_RELAY = 20;  // s
static constexpr double PARTING_TIME = 1;     // s
static constexpr double BACK_FOR = 180, BACK_EVERY = 3;  // s that one tries to come back into a room, and between two tries
static constexpr double NAMELESS     = 600;   // s after which a player who hasn't chosen a name must leave the room
static constexpr double LETTERS = 500, SWARM = 10'000;  // that a guest may write, a second and at once; a game writes about 30 a second
static constexpr size_t FLOOD        = 2'000'000;  // bytes of one guest that wait to be passed on. The largest houses, told to a full room, are 620,000; when all arrive at once, some are told twice

Net::Net(Game& game, const Surroundings& surroundings, Doors& doors) : _game(game), _surroundings(surroundings), _doors(doors), _port(ServerSlots::BASE_PORT) {
	calls.who_are_you.heard.connect(*this, &Net::answer);
	calls.identity.heard.connect(*this, &Net::identify);
	calls.hello.heard.connect(*this, [this](PeerId from, Hello hello) { meet(from, hello, true); });
	calls.hello_back.heard.connect(*this, [this](PeerId from, Hello hello) { meet(from, hello, false); });
	calls.score.heard.connect(*this, [this](PeerId from, Score score) {
		find(from)->score = score;
		introduced_again(from);
	});
	calls.snapshot.heard.connect(*this, [this](PeerId from, Snapshot news) { find(from)->take(news); });
	calls.lands.heard.connect(*this, [this](PeerId from, PackedLands lands) { _unread[from] = {std::move(lands)}; });
	calls.gone.heard.connect(*this, [this](PeerId, PeerId who) { forget(who); });
	calls.kicked.heard.connect(*this, [this](PeerId, std::string why) { end(why.empty() ? "방에서 나왔어." : why); });
	calls.chat.heard.connect(*this, [this](PeerId from, std::string text) {
		Peer& speaker       = *find(from);
		speaker.bubble      = Chat::clean(text).text;
		speaker.bubble_left = BUBBLE_TIME;
		said(from, speaker.name, speaker.bubble);
	});
	calls.guild_chat.heard.connect(*this, [this](PeerId from, std::string guild, std::string text) {
		if (_game.guild.has_guild() && guild == _game.guild.record().name) guild_said(from, name_of(from), Chat::clean(one_line(text)).text);
	});
}

Net::~Net() = default;

// ---- rooms

Net::Room Net::fail(const std::string& reason) {
	return {refuse("%s", reason)};
}

Net::Room Net::enter(Role role, std::unique_ptr<Line> line, const std::string& status) {
	_role = role;
	_line = std::move(line);
	status_changed(status);
	return {};
}

Net::Room Net::host_game(int port) {
	if (_doors.browser()) return fail("인터넷 창에서는 같은 와이파이 방을 못 열어. 인터넷 방(초대 코드)을 쓰자.");
	leave();
	auto line = _doors.host_lan(port, ServerSlots::MAX_PLAYERS - 1);
	if (!line && !_parting.empty()) {  // the last room's line may still hold the port to say goodbye
		_parting.clear();
		line = _doors.host_lan(port, ServerSlots::MAX_PLAYERS - 1);
	}
	if (!line) return fail(fill("방을 못 만들었어. 다른 프로그램이 %d번을 쓰고 있나 봐.", port));
	_port = port;
	enter(Host, std::move(line), "");
	auto mine = my_addresses();
	return {ok(), "", mine.empty() ? "127.0.0.1" : mine.front(), "", port};
}

Net::Room Net::join_game(const std::string& address) {
	if (_doors.browser()) return fail("인터넷 창에서는 같은 와이파이 방에 못 들어가. 인터넷 방(초대 코드)을 쓰자.");
	auto where = LanAddresses::parse_address(address);
	if (!where) return fail(where.reason);
	leave();
	auto line = _doors.join_lan(where.host, where.port);
	if (!line) return fail("그 주소로 못 갔어. 같은 와이파이인지 확인해 봐.");
	_tried = fill("%s:%d", where.host, where.port);
	enter(Guest, std::move(line), "친구 방에 들어가는 중…");
	return {ok(), "", where.host, "", where.port};
}

Net::Room Net::host_online(const std::string& wanted) {
	std::string code = wanted.empty() ? RoomCode::fresh() : RoomCode::normalize(wanted);
	if (code.empty()) return fail("초대 코드는 영어 대문자와 숫자 여섯 글자야.");
	leave();
	const std::string key = RoomCode::fresh();
	auto line = _doors.join_relay(RoomCode::url(relay_url(), code, true, key));
	if (!line) return fail(RelayFrames::UNREACHED);
	_code = code;
	_key  = key;
	enter(Host, std::move(line), "인터넷 방을 만드는 중…");
	return {ok(), code, "", "", 0};
}

Net::Room Net::join_online(const std::string& text) {
	std::string code = RoomCode::normalize(text);
	if (code.empty()) return fail("초대 코드 여섯 글자를 그대로 적어 줘.");
	leave();
	auto line = _doors.join_relay(RoomCode::url(relay_url(), code, false));
	if (!line) return fail(RelayFrames::UNREACHED);
	_code = code;
	enter(Guest, std::move(line), "인터넷 방에 들어가는 중…");
	return {ok(), code, "", "", 0};
}

Net::Room Net::host_server(int slot, const std::string& name) {
	Room room = host_game(ServerSlots::port_of(slot));
	if (!room) return room;
	_slot       = slot;
	_title      = ServerSlots::clean_name(name);
	room.server = ServerSlots::name_of(_slot, _title);
	return room;
}

Net::Room Net::join_server(int slot, const std::string& host, const std::string& name) {
	Room room = join_game(fill("%s:%d", host, ServerSlots::port_of(slot)));
	if (!room) return room;
	_slot       = slot;
	_title      = ServerSlots::clean_name(name);
	room.server = ServerSlots::name_of(_slot, _title);
	return room;
}

// This may be called while a message is being heard, which still needs the line. So the line is closed later.
void Net::leave() {
	if (_role != Alone) leaving();
	part();
}

void Net::part() {
	_back = {};
	if (_role == Alone) return;
	_post.send_all(*_line);
	_line->close();
	_parting.push_back({std::move(_line), PARTING_TIME});
	_role = Alone;
	_open = false;
	_post.forget();
	_code.clear(), _key.clear(), _title.clear();
	_slot = -1;
	_told = {};
	_kicks.clear(), _nameless.clear(), _letters.clear(), _identities.clear(), _pauses.clear(), _asked.clear(), _unread.clear();
	std::vector<Peer> gone = std::move(peers);
	peers.clear();
	for (Peer& peer : gone) left(peer.id, peer.name);
	status_changed("");
}

void Net::end(const std::string& reason) {
	part();
	join_failed(reason);
}

static std::string fail_help(const std::string& address) {
	return fill("친구 방에 못 들어갔어%s. 이 순서로 확인해 봐.\n"
	            "① 방장 컴퓨터의 방화벽이 UDP %s번을 열어 두었나?\n"
	            "② 두 컴퓨터가 같은 와이파이인가?\n"
	            "③ 주소를 방장 화면에 뜬 그대로(뒤 숫자까지) 적었나?\n"
	            "④ 그래도 안 되면 공유기의 [AP 격리 / 무선 격리]를 꺼야 한다.",
	            address.empty() ? "" : " (" + address + ")", ServerSlots::ports_text());
}

// The line has closed by itself.
void Net::lost() {
	const std::string reason = _line->reason();
	const bool        lan    = _code.empty();
	if (_role == Host && !_clashed && contains(reason, RelayFrames::CODE_TAKEN)) {
		_clashed = true;
		if (Room room = host_online()) return status_changed(fill("코드가 겹쳤어. 새 코드 %s로 다시 열었어.", room.code));
	}
	if (reason == RelayFrames::UNREACHED && contains(relay_url(), "://127.")) return end("중계 서버에 못 붙었어. 이 컴퓨터에서 ./play web을 켜 두면 된다.");
	if (!reason.empty()) return end(reason);
	if (!_open) return end(lan ? fail_help(_tried) : "인터넷 방이 끊겼어. 다시 들어가 보자.");

	Back back{_code, _key, _title, _slot, _role, BACK_FOR};
	end(lan ? "연결이 끊겼어. 이어지면 방으로 저절로 돌아간다." : "인터넷이 끊겼어. 이어지면 방으로 저절로 돌아간다.");
	if (alone()) _back = std::move(back);
}

// When the connection to a room has broken, the player goes on alone. Meanwhile this tries one new line after the other.
void Net::find_back() {
	if (_back.left <= 0) return;
	if (!_back.line && _back.wait <= 0) {
		_back.wait = BACK_EVERY;
		const auto lan = LanAddresses::parse_address(_tried);
		_back.line = _back.code.empty() ? _doors.join_lan(lan.host, lan.port) : _doors.join_relay(RoomCode::url(relay_url(), _back.code, _back.role == Host, _back.key));
	}
	if (!_back.line) return;
	_back.line->poll();
	if (_back.line->state() == Line::Closed) _back.line.reset();
	if (!_back.line || _back.line->state() != Line::Open) return;
	Back found = std::exchange(_back, {});
	_code      = found.code;
	_key       = found.key;
	_title     = found.title;
	_slot      = found.slot;
	enter(found.role, std::move(found.line), "방으로 돌아가는 중…");
}

std::string Net::status_text() const {
	constexpr int ROOM = ServerSlots::MAX_PLAYERS;
	if (_role == Alone) return "";
	if (!_code.empty()) return fill("초대 코드 %s — %d/%d명 (%s)", _code, player_count(), ROOM, _role == Host ? "내가 열었음" : "친구 방");
	if (_slot >= 0) return fill(_role == Host ? "%s — %d/%d명 (내가 열었음)" : "%s — %d/%d명", ServerSlots::name_of(_slot, _title), player_count(), ROOM);
	if (_role == Guest) return fill("친구 방 — %d명 접속 중", player_count());
	auto mine = my_addresses();
	return fill("방장 — %d명 접속 중 (%s)", player_count(), mine.empty() ? "127.0.0.1" : mine.front());
}

std::vector<std::string> Net::my_addresses() const { return LanAddresses::pick_lan_ips(_doors.cards()); }

std::vector<std::string> Net::my_join_addresses() const {
	auto mine = my_addresses();
	for (auto& address : mine) address = fill("%s:%d", address, _port);
	return mine;
}

std::string Net::relay_url() const {
	const std::string& chosen = _game.creative.config.relay;
	return chosen.empty() ? _doors.nearest_relay() : chosen;
}

std::string Net::invitation() const { return RoomCode::invitation(page_address(), _code); }

// ---- who is here

const Peer* Net::peer(PeerId id) const { return const_cast<Net*>(this)->find(id); }

Peer* Net::find(PeerId id) {
	auto found = std::find_if(peers.begin(), peers.end(), [&](const Peer& peer) { return peer.id == id; });
	return found == peers.end() ? nullptr : &*found;
}

std::string Net::name_of(PeerId id) const {
	const Peer* known = peer(id);
	return known ? known->name : "누군가";
}

PeerId Net::nearest_peer(const Vec3& from, double farthest) const {
	PeerId nearest = 0;
	for (const Peer& peer : peers)
		if (double away = glm::distance(peer.now.at, from); away < farthest) nearest = peer.id, farthest = away;
	return nearest;
}

void Net::forget(PeerId id) {
	// A hello of theirs that still waits there would bring them back.
	std::erase_if(_pauses, [id](auto& pause) { return pause.first.first == id; });
	if (!find(id)) return;
	std::string name = name_of(id);
	std::erase_if(peers, [&](const Peer& peer) { return peer.id == id; });
	left(id, name);
	status_changed(status_text());
}

void Net::meet(PeerId from, const Hello& hello, bool answer_it) {
	if (hello.name.empty()) return;  // the other player is still on the title screen
	if (Peer* known = find(from)) {
		known->introduce(hello);
		return introduced_again(from);
	}
	if (_role == Host && !admit(from)) return;
	_nameless.erase(from);
	std::vector<std::string> taken{_game.player.state.name};
	for (auto& peer : peers) taken.push_back(peer.name);
	Peer newcomer{.id = from, .name = Peers::unique_name(cut(hello.name, 0, MAX_NAME), taken), .own_name = hello.name};
	newcomer.introduce(hello);
	peers.push_back(std::move(newcomer));
	if (answer_it) answer(from);  // before anybody greets them: a stranger's words aren't heard
	joined(from);
	status_changed(status_text());
}

// A guest whose game has other messages than ours can't stay: blows and gifts would arrive as something else, or not at all.
void Net::identify(PeerId guest, std::string who) {
	if (_role != Host) return;
	const std::string ours = calls.fingerprint() + "/";
	if (!who.starts_with(ours)) return kick(guest, "방장과 게임 버전이 달라. 둘 다 새로 받고 다시 만나자!");
	_identities[guest] = who.substr(ours.size());
}

// Two players in a room can't play the same saved character. The one who came last keeps it and the other must leave,
// except that the host always stays.
bool Net::admit(PeerId newcomer) {
	const std::string who = _identities[newcomer];
	if (who.empty()) return true;
	if (who == identity()) {
		kick(newcomer, "이 캐릭터는 방장이 쓰고 있어.\n다른 캐릭터로 들어와!");
		return false;
	}
	for (auto& [older, theirs] : std::map(_identities))
		if (older != newcomer && theirs == who && find(older))
			kick(older, "다른 곳에서 같은 캐릭터로 들어왔어.\n방금 들어온 게 나라면 괜찮아!\n아니라면 캐릭터 이름을 바꿔 보자.");
	return true;
}

void Net::kick(PeerId id, const std::string& why) {
	if (_role != Host || id == HOST || _kicks.count(id)) return;
	tell(calls.kicked, id, why);
	tell(calls.gone, EVERYBODY, id);
	_kicks[id] = KICK_DELAY;
	forget(id);
}

// ---- oneself

std::string Net::identity() const {
	const CharacterState& state = _game.player.state;
	if (state.name.empty()) return "";
	// The host can tell two characters of one name apart by four digits. With more it could try out all seeds until it finds
	// ours, and then speak for us in our guild.
	return sha256_hex(fill("%d:%s", state.save_seed, state.name)).substr(0, 4) + state.name;
}

const Peer* Net::owner_of(const std::string& land) const {
	auto owner = std::find_if(peers.begin(), peers.end(), [&](const Peer& peer) { return peer.lands.has(land); });
	return owner == peers.end() ? nullptr : &*owner;
}

Score Net::my_score() const {
	const Player& player = _game.player;
	return {player.state.level, player.wallet.gold, player.state.stat("kills"), _game.codex.done_count()};
}

Hello Net::my_hello() const {
	const Player& player = _game.player;
	Hello hello{player.state.name, player.state.job, _game.guild.record().name, Titles::current(player.state), look_of(player, _game.data), my_score()};
	hello.tidy();
	return hello;
}

// A player without a name doesn't answer: they are still on the title screen, or the chief is asking for their name.
void Net::answer(PeerId to) {
	if (_told.name.empty()) return;
	tell(calls.hello_back, to, _told);
	send_my_lands(to);
}

void Net::send_my_lands(PeerId to) { tell(calls.lands, to, pack_lands(_game.player.state.lands)); }

// Tells the others again whatever they see of us (name, clothes, houses), each time it has changed.
void Net::tell_news(double seconds) {
	if ((_looks_wait -= seconds) > 0) return;
	_looks_wait = LOOKS_EVERY;
	Hello now = my_hello();
	if (now.name.empty() || now.same_looks(_told)) return;
	bool first = now.name != _told.name;
	_told      = std::move(now);
	if (first && _role == Guest) tell(calls.identity, HOST, calls.fingerprint() + "/" + identity());
	tell(calls.hello, EVERYBODY, _told);
	if (first) send_my_lands();
}

void Net::tell_place() {
	const Surroundings& here  = _surroundings;
	const bool          relay = !_code.empty();
	if (!here.here) return;
	Snapshot now{here.at, here.facing, here.speed > 0.6, _game.player.hp, _game.player.hp_max, here.act, here.act_share, int(int64_t(_clock * 1000) % Snapshots::MOMENTS)};
	bool stirred   = now.moving || Snapshots::changed_enough(now.at, _last.at, now.yaw, _last.yaw);
	bool busy      = now.act != Act::None || now.hp != _last.hp;
	if (_clock - _placed < Snapshots::send_interval(relay, stirred, busy) - 0.001) return;
	_placed = _clock;
	_last   = now;
	now.tidy();
	tell(calls.snapshot, EVERYBODY, now);
}

// ---- messages

void Net::send(const AnyCall& call, PeerId to, std::string bytes) {
	if (_told.name.empty() && call.stranger != Hear) tell_news(LOOKS_EVERY);  // first who we are: a stranger's words aren't heard
	auto number = std::find(calls.all.begin(), calls.all.end(), &call) - calls.all.begin();
	_post.put(call.way == Reliable, {me(), to, char(number) + std::move(bytes)});
}

void Net::hear() {
	for (auto& parting : _parting) parting.line->poll();
	if (!_line) find_back();
	if (!_line) return;
	const Line* line = _line.get();  // a listener may leave the room
	_line->poll();
	if (!_open && _line->state() == Line::Open) {
		_open    = true;
		_clashed = false;
		if (_role == Guest) tell(calls.identity, HOST, calls.fingerprint() + "/");  // even before one has a name: who can't stay reads so on the title screen
		status_changed(status_text());
	}
	while (_line.get() == line) {
		auto event = _line->next();
		if (!event) break;
		take(*event);
	}
	if (_line.get() == line && _line->state() == Line::Closed) lost();
}

void Net::take(const Line::Event& event) {
	if (_kicks.count(event.from)) return;  // this player was sent away; what they sent before must not bring them back
	if (event.kind == Line::Event::Joined) {
		_nameless[event.from] = NAMELESS;
		return answer(event.from);
	}
	if (event.kind == Line::Event::Left) {
		forget(event.from);
		_identities.erase(event.from), _nameless.erase(event.from), _letters.erase(event.from);
		return tell(calls.gone, EVERYBODY, event.from);
	}
	const Line* line = _line.get();
	std::vector<Letter> letters = Post::open(event.bytes);
	if (_role == Host && (_letters[event.from] += double(letters.size())) > SWARM) return;
	for (Letter& letter : letters) {
		const size_t number = letter.message.empty() ? calls.all.size() : size_t(uint8_t(letter.message[0]));
		if (_role == Host) {
			letter.from = event.from;
			if (number >= calls.all.size() || calls.all[number]->sender == HostOnly) continue;
		}
		if (letter.from != me() && (letter.to == me() || letter.to == EVERYBODY)) arrive(letter.from, letter.message);
		// Hearing this message has made us leave the room, or send its writer away: then don't pass it on to others.
		if (_line.get() != line || _kicks.count(event.from)) return;
		if (_role == Host && letter.to != HOST && letter.to != letter.from) _post.put(calls.all[number]->way == Reliable, std::move(letter));
	}
}

void Net::arrive(PeerId from, std::string_view message) {
	if (message.empty() || size_t(uint8_t(message[0])) >= calls.all.size()) return;
	AnyCall& call = *calls.all[uint8_t(message[0])];
	if (call.sender == HostOnly && from != HOST) return;
	const bool known = find(from);
	if (!known && from != HOST && peers.size() >= size_t(ServerSlots::MAX_PLAYERS - 1)) return;  // a cheating host could invent thousands of players
	if (call.stranger != Hear && !known) {
		if (call.stranger == AskName && !_told.name.empty() && _asked[from] <= 0) {
			_asked[from] = ASK_AGAIN;
			tell(calls.who_are_you, from);
		}
		return;
	}
	if (call.pause.seconds <= 0) return void(call.arrive(from, message.substr(1)));
	const std::pair<PeerId, const AnyCall*> whose{from, &call == &calls.hello_back ? &calls.hello : &call};  // both hellos tell the same
	if (auto pause = _pauses.find(whose); pause != _pauses.end()) {
		if (call.pause.newest) pause->second.newest = message;
		return;
	}
	_pauses[whose] = {call.pause.seconds, ""};  // noted before the message is heard: a listener may leave the room, and this list is empty then
	if (!call.arrive(from, message.substr(1))) _pauses.erase(whose);
}

void Net::hear_late(double seconds) {
	std::vector<std::pair<PeerId, std::string>> due;
	for (auto pause = _pauses.begin(); pause != _pauses.end();) {
		auto& [whose, silence] = *pause;
		const bool over = (silence.left -= seconds) <= 0;
		if (over && !silence.newest.empty()) due.push_back({whose.first, std::move(silence.newest)});
		pause = over ? _pauses.erase(pause) : std::next(pause);
	}
	const Line* line = _line.get();
	for (auto& [from, message] : due)
		if (_line.get() == line && !_kicks.count(from)) arrive(from, message);
}

// Reads one house a frame: a large one takes half a millisecond, and thirty friends may come at once with eight houses each.
void Net::read_lands() {
	if (_unread.empty()) return;
	const PeerId from   = _unread.begin()->first;
	Unread&      letter = _unread.begin()->second;
	while (letter.next < letter.packed.size()) {
		const PackedLand& land = letter.packed[letter.next++];
		unpack_land(land, letter.lands);
		if (!land.blocks.empty()) return;
	}
	Lands lands = std::move(letter.lands);
	_unread.erase(from);
	Peer* owner = find(from);
	if (!owner) return;
	owner->lands = std::move(lands);
	lands_came(from);
}

void Net::watch_peers(double seconds) {
	std::vector<PeerId> silent;
	for (Peer& peer : peers) {
		peer.glide = std::min(1.0, peer.glide + seconds * (_code.empty() ? Snapshots::SEND_HZ : Snapshots::SEND_HZ_RELAY));
		peer.quiet += seconds;
		if (peer.quiet > TIMEOUT) silent.push_back(peer.id);
		if (peer.bubble_left > 0 && (peer.bubble_left -= seconds) <= 0) peer.bubble.clear();
	}
	for (PeerId id : silent) forget(id);
}

void Net::end_kicks(double seconds) {
	for (auto kick = _kicks.begin(); kick != _kicks.end();) {
		auto& [id, left] = *kick;
		const bool due = (left -= seconds) <= 0;
		if (due) _line->drop(id), _identities.erase(id), _nameless.erase(id), _letters.erase(id);
		kick = due ? _kicks.erase(kick) : std::next(kick);
	}
}

// Puts out guests who never choose a name: otherwise they would take up places in the room for good.
void Net::show_out_nameless(double seconds) {
	std::vector<PeerId> late;
	for (auto& [id, left] : _nameless)
		if ((left -= seconds) <= 0) late.push_back(id);
	for (PeerId id : late) {
		_nameless.erase(id);
		kick(id, "이름을 안 정해서 방에서 나왔어. 정하고 다시 들어와!");
	}
}

// Puts out guests who write so much that everybody else's messages have to wait: in bytes, or in small letters which we must
// answer. It counts what they write, not what waits for them: a slow line is no reason.
void Net::show_out_floods(double seconds) {
	std::vector<PeerId> loud = _post.writers_of_more_than(FLOOD);
	for (auto& [writer, letters] : _letters) {
		letters = std::max(0.0, letters - LETTERS * seconds);  // first: after a standstill of ours, all that was written meanwhile has come at once
		if (letters > SWARM) loud.push_back(writer);
	}
	for (PeerId writer : loud) {
		if (writer == HOST) continue;
		_post.drop(writer);
		kick(writer, "너무 많은 쪽지를 한꺼번에 보내서 방에서 나왔어.");
	}
}

void Net::tick(double real_seconds) {
	_clock += real_seconds;
	const double seconds = std::min(real_seconds, 0.25);  // after a standstill of our own nobody counts as silent: what they sent meanwhile is still to be read
	std::erase_if(_parting, [&](Parting& parting) { return (parting.left -= seconds) <= 0 || parting.line->state() == Line::Closed; });
	_back.wait -= seconds;
	if (_back.left > 0 && (_back.left -= seconds) <= 0) end("방으로 못 돌아갔어. 이제 혼자 한다.");
	if (!_line) return;

	auto run_down = [seconds](auto& clocks) {
		for (auto clock = clocks.begin(); clock != clocks.end();) clock = (clock->second -= seconds) <= 0 ? clocks.erase(clock) : std::next(clock);
	};
	run_down(_asked);
	hear_late(seconds);
	read_lands();
	if (!_line) return;
	watch_peers(seconds);
	end_kicks(seconds);
	if (_role == Host) show_out_nameless(seconds), show_out_floods(real_seconds);

	// Tells where we are by the real clock: else a device that draws only one picture a second would seem to be gone.
	if (!connected()) return;
	tell_news(real_seconds);
	if (!_told.name.empty()) {
		if ((_score_wait -= real_seconds) <= 0) {
			_score_wait = _code.empty() ? SCORE_EVERY : SCORE_EVERY_RELAY;
			tell(calls.score, EVERYBODY, my_score());
		}
		tell_place();
	}
	if (_line) _post.send(*_line, real_seconds);
}
