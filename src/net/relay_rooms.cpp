#include "net/relay_rooms.h"

#include "net/room_code.h"

#include <algorithm>
#include <utility>

using RelayFrames::Control;

static constexpr const char* HOST_LEFT = "방장이 방을 떠났어. 혼자 하기로 돌아간다.";

std::shared_ptr<RelayRooms::Message> RelayRooms::Seat::take() {
	auto message = std::move(_waiting.front());
	_waiting.pop_front();
	_bytes -= message->bytes.size();
	_loose -= !message->reliable;
	return message;
}

std::shared_ptr<RelayRooms::Message> RelayRooms::write(Message::Kind kind, bool reliable, std::string_view bytes) {
	auto message = std::make_shared<Message>(Message{kind, reliable, {}});
	message->bytes.reserve(Message::ROOM_BEFORE + bytes.size());
	message->bytes.append(Message::ROOM_BEFORE, '\0').append(bytes);
	return message;
}

std::shared_ptr<RelayRooms::Message> RelayRooms::write(const Control& control) { return write(Message::Text, true, RelayFrames::text(control)); }

// ---- coming and going

RelayRooms::Seat* RelayRooms::enter(std::string_view address, bool host, std::function<void()> look, const std::string& from, const std::string& key) {
	auto  owned = std::make_unique<Seat>();
	Seat& seat  = *owned;
	_seats[&seat] = std::move(owned);
	seat._look    = std::move(look);
	seat._from    = from;
	auto turn_away = [&](const char* why) {
		dismiss(seat, {Control::Refused, 0, why});
		return &seat;
	};

	// A host that reads the words of RelayFrames::CODE_TAKEN tries another code. So no other refusal may contain them.
	size_t           place = address.rfind("/room/");
	std::string_view code  = place == address.npos ? "" : address.substr(place + 6);
	if (code.empty() || RoomCode::normalize(code) != code) return turn_away("이 주소에는 방이 없어. 게임을 새로 받아 보자.");
	const auto neighbours = std::count_if(_seats.begin(), _seats.end(), [&](auto& other) { return other.second->_from == from; });
	if (!from.empty() && size_t(neighbours) > NEIGHBOURS) return turn_away("같은 인터넷을 쓰는 친구가 벌써 예순네 명이나 놀고 있어. 누가 나가면 다시 해 보자.");
	auto found = _rooms.find(code);
	// After too many wrong codes even the right one is refused. Otherwise one could go on guessing.
	auto&      wrong = _wrong[{from, host}];
	const auto kept  = _kept.find(code);
	const bool taken = found != _rooms.end() || (kept != _kept.end() && kept->second.key != key);
	if (wrong.size() >= WRONG_CODES) return turn_away("너무 여러 번 틀렸어. 조금 있다가 다시 해 보자.");
	if (!from.empty() && host == taken) wrong.emplace(code);
	if (host) {
		if (taken) return turn_away("이 초대 코드는 다른 방이 쓰고 있어.");
		if (kept != _kept.end()) _kept.erase(kept);
		Room& room = _rooms[std::string(code)];
		room.code  = code;
		room.key   = key;
		room.host  = &seat;
		seat._room = &room;
		seat._id   = HOST;
	} else {
		if (found == _rooms.end() && taken) return turn_away("친구가 잠깐 게임을 떠났어. 친구가 게임으로 돌아오면 다시 들어가 보자.");
		if (found == _rooms.end()) return turn_away("그런 방이 없어. 코드가 맞는지, 친구가 방을 열어 두었는지 물어보자.");
		Room& room = found->second;
		if (room.guests.size() >= GUESTS) return turn_away("방이 꽉 찼어. 한 방에는 서른 명까지 들어가.");
		seat._room = &room;
		seat._id   = room.next++;
		room.guests[seat._id] = &seat;
	}
	pass(seat, write({Control::You, seat._id, ""}));
	if (!host) pass(*seat._room->host, write({Control::Joined, seat._id, ""}));
	help_the_drowned();
	return &seat;
}

void RelayRooms::leave(Seat* seat, bool goodbye) {
	stand_up(*seat, goodbye ? HOST_LEFT : "");
	help_the_drowned();
	_seats.erase(seat);
}

// Takes a player out of their room. When the host goes, the room ends, and its guests read `last_words`. If these are empty,
// the guests' games try to get back into the room.
void RelayRooms::stand_up(Seat& seat, const std::string& last_words) {
	Room* room = std::exchange(seat._room, nullptr);
	if (!room) return;
	if (seat._id != HOST) {
		room->guests.erase(seat._id);
		return pass(*room->host, write({Control::Left, seat._id, ""}));
	}
	if (last_words.empty() && !room->key.empty()) _kept[room->code] = {room->key, KEPT};
	auto ended = _rooms.extract(room->code);
	for (auto& [id, guest] : ended.mapped().guests) {
		guest->_room = nullptr;
		dismiss(*guest, {Control::Refused, 0, last_words});
	}
}

void RelayRooms::dismiss(Seat& seat, const Control& last_words) {
	stand_up(seat, HOST_LEFT);
	seat._state = Seat::Leaving;
	auto words  = write(last_words);
	seat._bytes += words->bytes.size();
	seat._waiting.push_back(std::move(words));
	seat._look();
}

// ---- messages

void RelayRooms::pass(Seat& to, const std::shared_ptr<Message>& message) {
	if (to._state != Seat::Taken) return;
	if (to._bytes > CROWDED) {
		if (to._loose > 0) std::erase_if(to._waiting, [&](auto& waiting) {
			if (!waiting->reliable) to._bytes -= waiting->bytes.size();
			return !waiting->reliable;
		});
		to._loose = 0;
		if (!message->reliable && to._bytes > CROWDED) return;
	}
	to._bytes += message->bytes.size();
	to._loose += !message->reliable;
	to._waiting.push_back(message);
	if (to._bytes > TOO_MUCH) {
		to._state = Seat::Leaving;
		_drowned.push_back(&to);
	} else if (to._waiting.size() == 1) {
		to._look();
	}
}

// Puts out the players for whom far too much is waiting. This happens later, not where a message is added: there the code
// is still walking through the list of a room's players.
void RelayRooms::help_the_drowned() {
	while (!_drowned.empty()) {
		Seat& seat = *_drowned.back();
		_drowned.pop_back();
		seat._waiting.clear();
		seat._bytes = seat._loose = 0;
		dismiss(seat, {Control::Refused, 0, "인터넷이 느려서 방을 못 따라갔어. 잠시 뒤에 다시 들어가 보자."});
	}
}

void RelayRooms::hear_frame(Seat& from, std::string_view bytes) {
	from._quiet = 0;
	auto frame  = RelayFrames::unpack(bytes);
	if (!from._room || !frame) return;
	auto message = write(Message::Frame, frame->mode == RelayFrames::Reliable, bytes);
	RelayFrames::stamp(message->bytes.data() + Message::ROOM_BEFORE, from._id);  // whatever they claim

	Room& room = *from._room;
	if (from._id != HOST) {
		from._allowance -= double(std::max(bytes.size(), LEAST));
		if (from._allowance < 0) return dismiss(from, {Control::Refused, 0, "너무 많은 쪽지를 한꺼번에 보내서 방에서 나왔어."});
		if (frame->to == HOST) pass(*room.host, message);
	} else if (frame->to > 0) {
		if (auto guest = room.guests.find(frame->to); guest != room.guests.end()) pass(*guest->second, message);
	} else {
		for (auto& [id, guest] : room.guests)
			if (id != -int64_t(frame->to)) pass(*guest, message);
	}
	help_the_drowned();
}

void RelayRooms::hear_text(Seat& from, std::string_view text) {
	from._quiet  = 0;
	auto control = RelayFrames::parse_control(text);
	if (!control || control->kind != Control::Kicked || !from._room || from._id != HOST) return;
	if (auto guest = from._room->guests.find(control->id); guest != from._room->guests.end()) dismiss(*guest->second, *control);
	help_the_drowned();
}

// Sends everybody a sign of life. A browser's game can't see a web socket's ping, so a text is sent as well, which the
// game ignores.
void RelayRooms::tick(double seconds) {
	_wrong.clear();
	for (auto kept = _kept.begin(); kept != _kept.end();) kept = (kept->second.left -= seconds) <= 0 ? _kept.erase(kept) : std::next(kept);
	const bool ask = (_alive_wait -= seconds) <= 0;
	if (ask) _alive_wait = _silence / 3;
	auto alive = write(Message::Text, true, R"({"t":"alive"})"), ping = write(Message::Ping, true, "?");  // an empty answer would never reach us
	for (auto& [key, seat] : _seats) {
		seat->_quiet += seconds;
		seat->_allowance = std::min(GUEST_BURST, seat->_allowance + GUEST_RATE * seconds);
		if (seat->_quiet > _silence && seat->_state != Seat::Lost) {
			stand_up(*seat, "");  // without a reason: the player may come back after a break
			seat->_state = Seat::Lost;
			seat->_look();
		} else if (ask) {
			pass(*seat, alive);
			pass(*seat, ping);
		}
	}
	help_the_drowned();
}
