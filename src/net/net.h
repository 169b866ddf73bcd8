// The other players: rooms, who is in them, and what all tell each other. To tell something: `tell` with a row of `calls`;
// to hear it: connect to that row. What is told and heard costs nobody a thought about who passes it on.
#pragma once
#include "core/result.h"
#include "net/calls.h"
#include "net/lines/doors.h"
#include "net/post.h"
#include "net/server_slots.h"

#include <map>
#include <memory>

class Game;
struct Surroundings;

class Net : public Tracked {
public:
	enum Role { Alone, Host, Guest };

	static constexpr double TIMEOUT = 6;  // s without a sign of life

	Net(Game& game, const Surroundings& surroundings, Doors& doors);
	~Net();

	// ---- the room. Each leaves the old one first; how it goes on is told by status_changed and join_failed.
	struct Room : Result {
		std::string code, address, server;  // what friends need: the code, or the address, or the server's name
		int         port = 0;
	};
	Room host_game(int port = ServerSlots::BASE_PORT);
	Room join_game(const std::string& address);  // "192.168.0.5:27016"
	Room host_online(const std::string& code = "");
	Room join_online(const std::string& code);
	Room host_server(int slot, const std::string& name = "");
	Room join_server(int slot, const std::string& host, const std::string& name = "");
	void leave();

	Role   role() const { return _role; }
	bool   alone() const { return _role == Alone; }
	bool   connected() const { return _line && _line->state() == Line::Open; }
	PeerId me() const { return _line ? _line->me() : 0; }
	int    player_count() const { return int(peers.size()) + 1; }
	const std::string& room_code() const { return _code; }    // "" without a relay
	int                server() const { return _slot; }       // -1: none of the ten
	const std::string& server_title() const { return _title; }
	std::string        status_text() const;                   // "" alone

	std::vector<std::string> my_addresses() const;
	std::vector<std::string> my_join_addresses() const;  // with the port
	std::string              relay_url() const;
	std::string              page_address() const { return _doors.page_address(); }
	std::string              invitation() const;  // for friends, to be copied: a link in a browser, else the code

	Signal<std::string> status_changed, join_failed;  // what the player reads
	Signal<>            leaving;                      // by one's own choice: there is time for a last word

	// ---- who is here
	std::vector<Peer> peers;  // in the order in which they came; keep ids, not references

	const Peer* peer(PeerId id) const;
	const Peer* owner_of(const std::string& land) const;                    // null: nobody else here has built on it
	std::string name_of(PeerId id) const;                                    // "누군가" for a stranger
	PeerId      nearest_peer(const Vec3& from, double farthest = 6) const;  // 0: nobody

	Signal<PeerId>                           joined, introduced_again, lands_came;
	Signal<PeerId, std::string>              left;  // who is gone already, and their name
	Signal<PeerId, std::string, std::string> said, guild_said;  // id, name, line

	// ---- messages
	Calls calls;

	// To one or to EVERYBODY else. Nobody hears who is alone.
	template <class... Args, class... Given>
	void tell(const Call<Args...>& call, PeerId to, const Given&... args) {
		if (connected()) send(call, to, call.bytes(Args(args)...));
	}
	void kick(PeerId id, const std::string& why);  // the host's
	void send_my_lands(PeerId to = EVERYBODY);

	// ---- each frame: `hear` before anybody thinks, `tick` when all have. Real seconds.
	void hear();
	void tick(double seconds);

private:
	struct Parting { std::unique_ptr<Line> line; double left; };
	struct Unread  { PackedLands packed; size_t next = 0; Lands lands = {}; };
	struct Back    { std::string code; Role role = Alone; double left = 0, wait = 0; std::unique_ptr<Line> line = {}; };  // s
	struct Silence { double left; std::string newest; };  // s; and what is heard then

	Game&               _game;
	const Surroundings& _surroundings;
	Doors&              _doors;
	Role                _role = Alone;
	std::unique_ptr<Line> _line;
	std::vector<Parting>  _parting;  // lines that still say goodbye
	Back        _back;               // to the room that a tunnel has cut off
	Post        _post;
	std::string _code, _title, _tried;
	int         _slot = -1, _port;
	bool        _open = false;      // the line was open
	bool        _clashed = false;   // the code was taken, and we have tried another one
	Hello       _told;              // what the others know of us; no name: nothing yet
	std::map<PeerId, double>      _kicks;  // s left until their line is cut
	std::map<PeerId, double>      _nameless;  // s that a guest's line may go on without a name
	std::map<PeerId, std::string> _identities;
	std::map<std::pair<PeerId, const AnyCall*>, Silence> _pauses;
	std::map<PeerId, Unread>      _unread;
	std::map<PeerId, double>      _asked;  // s until a stranger is asked again who they are
	double   _score_wait = 0, _looks_wait = 0;
	double   _clock = 0, _placed = 0;  // s in rooms, and when we last told where we are
	Snapshot _last;

	Room   enter(Role role, std::unique_ptr<Line> line, const std::string& status);
	Room   fail(const std::string& reason);
	void   part();
	void   end(const std::string& reason);
	void   lost();
	void   find_back();
	void   take(const Line::Event& event);
	void   arrive(PeerId from, std::string_view message);
	void   hear_late(double seconds);
	void   watch_peers(double seconds);
	void   end_kicks(double seconds);
	void   show_out_nameless(double seconds);
	void   show_out_floods();
	void   read_lands();
	void   send(const AnyCall& call, PeerId to, std::string bytes);
	Peer*  find(PeerId id);
	void   forget(PeerId id);
	void   meet(PeerId from, const Hello& hello, bool answer);
	void   identify(PeerId guest, std::string who);
	bool   admit(PeerId newcomer);
	std::string identity() const;
	Hello  my_hello() const;
	Score  my_score() const;
	void   answer(PeerId to);
	void   tell_news(double seconds);
	void   tell_place();
};
