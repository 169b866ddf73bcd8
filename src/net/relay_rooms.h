// The relay's rooms: who is in which, and who gets which message. The relay keeps no data, and knows no players: a room
// ends when its host leaves. This class has no sockets: they hand it what came in, and take out what is waiting for their
// player.
#pragma once
#include "net/relay_frames.h"

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <vector>

class RelayRooms {
public:
	class Seat;

	static constexpr size_t GUESTS      = 29;        // in a room, without its host
	static constexpr size_t NEIGHBOURS  = 64;        // players at one address: a school shares one
	static constexpr double SILENCE     = 15;        // s; a pulled cable closes no socket
	static constexpr size_t CROWDED     = 64 << 10;  // bytes waiting for one player: with more than this, messages that may get lost are dropped
	static constexpr size_t TOO_MUCH    = 4 << 20;   // bytes waiting for one player: nobody can catch up with more
	// What a guest may send, in bytes: a second, and at once. Smaller frames count as LEAST. Otherwise one guest could flood the
	// host, with large frames or with a swarm of small ones.
	static constexpr double GUEST_RATE  = 256 << 10, GUEST_BURST = 2 << 20;
	static constexpr size_t LEAST       = 2 << 10;
	static constexpr size_t WRONG_CODES = 5;         // a second from one address, so that nobody finds a room by guessing
	static constexpr double KEPT        = 180;       // s for which a code is kept for a host whose line broke: its guests are looking for their way back

	// One message; all who get it share it.
	struct Message {
		static constexpr size_t ROOM_BEFORE = 16;  // bytes left free in front, where the web socket library writes its header
		enum Kind { Frame, Text, Ping } kind;
		bool        reliable;
		std::string bytes;  // the free room in front, then the message
	};

	struct Room {
		std::string             code, key;
		Seat*                   host = nullptr;
		std::map<PeerId, Seat*> guests;
		PeerId                  next = 2;
	};

	class Seat {
	public:
		enum State { Taken, Leaving, Lost };  // Leaving: the socket is closed when everything was sent; Lost: it is closed at once

		State                    state() const { return _state; }
		bool                     waits() const { return !_waiting.empty(); }
		std::shared_ptr<Message> take();  // what is to be sent next

	private:
		friend RelayRooms;
		State  _state = Taken;
		Room*  _room  = nullptr;
		PeerId _id    = 0;
		std::string _from;              // their address
		size_t _bytes = 0, _loose = 0;  // how many bytes are waiting, and how many of the messages may get lost
		double _quiet = 0;              // s
		double _allowance = GUEST_BURST;
		std::deque<std::shared_ptr<Message>> _waiting;
		std::function<void()> _look;
	};

	// A player who was silent for so long counts as gone. Three times in that time the relay sends everybody a sign of
	// life, which they must answer.
	explicit RelayRooms(double silence = SILENCE) : _silence(silence) {}

	// `address`: "/room/ABC234". A player who can't be let in gets a seat, too, and reads there why. `look` is called when a
	// message waits or the state has changed; it must not call any function of this class. `from`: the player's own address, ""
	// when nobody knows it. `key`: a host's, with which they alone can open their room again.
	Seat* enter(std::string_view address, bool host, std::function<void()> look, const std::string& from = "", const std::string& key = "");
	void  leave(Seat* seat, bool goodbye = true);  // call it when its socket is closed; without a goodbye the line broke, and the player may come back
	void  hear_frame(Seat& from, std::string_view bytes);
	void  hear_text(Seat& from, std::string_view text);
	void  hear_life(Seat& from) { from._quiet = 0; }
	void  tick(double seconds);

	size_t players() const { return _seats.size(); }

private:
	struct Kept { std::string key; double left; };  // s

	std::map<std::string, Room, std::less<>>     _rooms;  // by code
	std::map<std::string, Kept, std::less<>>     _kept;   // codes of rooms whose hosts may come back. Each takes 130 bytes, and has cost a connection
	std::map<const Seat*, std::unique_ptr<Seat>> _seats;
	std::vector<Seat*>                           _drowned;  // they got more than they can take
	// Different wrong codes in this second, by address, hosts and guests apart: friends who keep trying while they wait for their
	// host must lock out neither it nor the room next door.
	std::map<std::pair<std::string, bool>, std::set<std::string>> _wrong;
	const double                                 _silence;  // s
	double                                       _alive_wait = 0;  // s

	static std::shared_ptr<Message> write(Message::Kind kind, bool reliable, std::string_view bytes);
	static std::shared_ptr<Message> write(const RelayFrames::Control& control);
	void pass(Seat& to, const std::shared_ptr<Message>& message);
	void stand_up(Seat& seat, const std::string& last_words);
	void dismiss(Seat& seat, const RelayFrames::Control& last_words);
	void help_the_drowned();
};
