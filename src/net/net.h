// The other players: rooms, who is in them, and all that players tell each other. Call `tell` with a row of `calls` to
// send something, and connect to that row to hear it. Messages find their way through host and relay by themselves.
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

	// ---- the room. Each of these leaves the old room first; `status_changed` and `join_failed` tell how it goes on.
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
	std::string              invitation() const;  // what the player copies for a friend: a link when played in a browser, else the room's code

	Signal<std::string> status_changed, join_failed;  // what the player reads
	Signal<>            leaving;                      // by one's own choice: there is time for a last word

	// ---- who is here
	std::vector<Peer> peers;  // in the order in which they came. Remember a peer by its id: references end when somebody comes or goes

	const Peer* peer(PeerId id) const;
	const Peer* owner_of(const std::string& land) const;                    // null: it belongs to no other player in this room
	std::string name_of(PeerId id) const;                                    // "누군가" for a stranger
	PeerId      nearest_peer(const Vec3& from, double farthest = 6) const;  // 0: nobody is near

	Signal<PeerId>                           joined, introduced_again, lands_came;
	Signal<PeerId, std::string>              left;  // id and name of a player who has left
	Signal<PeerId, std::string, std::string> said, guild_said;  // id, name, line

	// ---- messages
	Calls calls;

	// Sends to one player or to EVERYBODY else. Without a room it does nothing.
	template <class... Args, class... Given>
	void tell(const Call<Args...>& call, PeerId to, const Given&... args) {
		if (connected()) send(call, to, call.bytes(Args(args)...));
	}
	void kick(PeerId id, const std::string& why);  // the host's
	void send_my_lands(PeerId to = EVERYBODY);

	// ---- each frame: `hear` comes first, so that all others know the news; `tick` comes last and tells ours. Real seconds.
	void hear();
	void tick(double seconds);

private:
	struct Parting { std::unique_ptr<Line> line; double left; };
	struct Unread  { PackedLands packed; size_t next = 0; Lands lands = {}; };
	struct Back    { std::string code, key, title; int slot = -1; Role role = Alone; double left = 0, wait = 0; std::unique_ptr<Line> line = {}; };  // s; no code: the room is in the local network
	struct Silence { double left; std::string newest; };  // s until it ends; the newest message that came meanwhile, which is heard then

	Game&               _game;
	const Surroundings& _surroundings;
	Doors&              _doors;
	Role                _role = Alone;
	std::unique_ptr<Line> _line;
	std::vector<Parting>  _parting;  // lines that still say goodbye
	Back        _back;               // the way back into a room after the connection broke, as it does on a train in a tunnel
	Post        _post;
	std::string _code, _title, _tried;  // _tried: the address of the last room in the local network
	std::string _key;                // with which we may open our room again after a break
	int         _slot = -1, _port;
	bool        _open = false;      // the line was open
	bool        _clashed = false;   // the room code was taken by somebody else, and we are trying another one
	Hello       _told;              // what we have last told the others about ourselves; no name: nothing yet
	std::map<PeerId, double>      _kicks;  // s left until their line is cut
	std::map<PeerId, double>      _nameless;  // s that a guest's line may go on without a name
	std::map<PeerId, double>      _letters;   // of a guest that we have heard lately
	std::map<PeerId, std::string> _identities;
	std::map<std::pair<PeerId, const AnyCall*>, Silence> _pauses;
	std::map<PeerId, Unread>      _unread;
	std::map<PeerId, double>      _asked;  // s until we ask a player again who they are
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
	void   show_out_floods(double seconds);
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
