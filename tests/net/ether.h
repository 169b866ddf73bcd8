// A network inside one process: games that share an Ether host and join each other through its doors, by port or by code.
// Time passes only by `pass`, and whatever goes wrong on the way is drawn from a seed.
#pragma once
#include "core/random.h"
#include "core/text.h"
#include "net/lines/doors.h"

#include <deque>
#include <map>

class Ether {
public:
	double loss = 0, twice = 0;      // 0..1: the share of unreliable packets that get lost, or arrive twice
	double delay = 0, jitter = 0;    // s
	bool   silent = false;           // a pulled cable: nothing arrives, nobody is told
	size_t packets = 0, bytes = 0;   // sent so far

	explicit Ether(int64_t seed = 1) : _dice(seed) {}

	void pass(double seconds) { _now += seconds; }
	void tear() {  // all guests lose their lines with all that is on its way to them, and nobody tells them why
		for (auto& [name, room] : _rooms)
			if (auto open = room.lock())
				for (auto& [id, end] : std::map(open->ends))
					if (id != HOST) end->tear();
	}

	class Door : public Doors {
	public:
		explicit Door(Ether& ether) : _ether(ether) {}
		std::unique_ptr<Line> host_lan(int port, int guests) override { return _ether.open(std::to_string(port), guests); }
		std::unique_ptr<Line> join_lan(const std::string&, int port) override { return _ether.join(std::to_string(port)); }
		std::unique_ptr<Line> join_relay(const std::string& url) override {
			std::string room = split(url, "?")[0];
			if (!contains(url, "role=host")) return _ether.join(room);
			auto line = _ether.open(room, 29);
			return line ? std::move(line) : std::make_unique<End>(_ether, nullptr, 0, "이 초대 코드는 누가 쓰고 있어.");
		}
		std::vector<NetCard> cards() const override { return {{"wlan0", {"192.168.0.7"}}}; }

	private:
		Ether& _ether;
	};

private:
	class End;
	struct Room {
		std::map<PeerId, End*> ends;  // 1: the host
		PeerId next = 2;
		size_t guests = 29;
	};

	class End : public Line {
	public:
		End(Ether& ether, std::shared_ptr<Room> room, PeerId me, std::string why = "") : _ether(ether), _room(std::move(room)), _me(me), _why(std::move(why)) {
			if (_room) _room->ends[me] = this;
		}
		~End() override { close(); }

		void        poll() override {}
		State       state() const override { return _room || !_inbox.empty() ? Open : Closed; }
		PeerId      me() const override { return _me; }
		std::string reason() const override { return _why; }

		std::optional<Event> next() override {
			if (_ether.silent) return {};
			for (auto mail = _inbox.begin(); mail != _inbox.end(); ++mail) {
				if (mail->at > _ether._now) continue;
				Event event = std::move(mail->event);
				uint64_t number = mail->number;
				_inbox.erase(mail);
				if (number && number <= _heard[event.from]) return next();  // an unreliable packet that is older than one that has arrived already: it is dropped
				if (number) _heard[event.from] = number;
				return event;
			}
			return {};
		}
		void send(PeerId to, bool reliable, std::string_view packet) override {
			if (!_room) return;
			for (auto& [id, end] : _room->ends)
				if (id != _me && (_me != HOST ? id == HOST : to == EVERYBODY || to == id)) post(*end, reliable, packet);
		}
		void drop(PeerId guest) override {
			if (auto end = _room->ends.find(guest); end != _room->ends.end()) end->second->hang_up();
		}
		void close() override {
			if (!_room) return;
			auto room = _room;
			if (_me == HOST)
				for (auto& [id, end] : std::map(room->ends)) end->_why = "방장이 게임을 껐어. 혼자 하기로 돌아간다.", end->hang_up();
			else hang_up();
		}
		void tear() { _inbox.clear(), close(); }
		void tell(Event event, double at) { _inbox.push_back({at, 0, std::move(event)}); }

	private:
		struct Mail { double at; uint64_t number; Event event; };

		Ether&                _ether;
		std::shared_ptr<Room> _room;
		PeerId                _me;
		std::string           _why;
		std::deque<Mail>      _inbox;
		std::map<PeerId, double>   _last_sure;  // by receiver, when the last reliable packet arrives: the next one must not overtake it
		std::map<PeerId, uint64_t> _heard;
		uint64_t _sent = 0;

		void hang_up() {
			if (!_room) return;
			auto room = std::move(_room);
			room->ends.erase(_me);
			if (auto host = room->ends.find(HOST); host != room->ends.end()) host->second->tell({Event::Left, _me, ""}, _ether._now);
		}
		void post(End& to, bool reliable, std::string_view packet) {
			_ether.packets++, _ether.bytes += packet.size();
			double at = _ether._now + _ether.delay + _ether.jitter * _ether._dice.real(-1, 1);
			if (reliable) {
				at = _last_sure[to._me] = std::max(at, _last_sure[to._me]);
				return to._inbox.push_back({at, 0, {Event::Packet, _me, std::string(packet)}});
			}
			uint64_t number = ++_sent;
			if (_ether._dice.real() < _ether.loss) return;
			to._inbox.push_back({at, number, {Event::Packet, _me, std::string(packet)}});
			if (_ether._dice.real() < _ether.twice) to._inbox.push_back({at + 0.01, number, {Event::Packet, _me, std::string(packet)}});
		}
	};

	double _now = 0;
	Random _dice;
	std::map<std::string, std::weak_ptr<Room>> _rooms;

	std::shared_ptr<Room> room_at(const std::string& name) {
		auto room = _rooms[name].lock();
		return room && room->ends.count(HOST) ? room : nullptr;
	}
	std::unique_ptr<Line> open(const std::string& name, int guests) {
		if (room_at(name)) return nullptr;
		auto room    = std::make_shared<Room>();
		room->guests = size_t(guests);
		_rooms[name] = room;
		return std::make_unique<End>(*this, room, HOST);
	}
	std::unique_ptr<Line> join(const std::string& name) {
		auto room = room_at(name);
		if (!room || room->ends.size() > room->guests) return std::make_unique<End>(*this, nullptr, 0);
		PeerId id  = room->next++;
		auto   end = std::make_unique<End>(*this, room, id);
		room->ends[HOST]->tell({Line::Event::Joined, id, ""}, _now);
		return end;
	}
};
