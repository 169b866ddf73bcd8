// The servers of the local network: finds those of others, and answers games that look for ours. Both use short texts over
// UDP.
#pragma once
#include "core/signal.h"
#include "net/lines/doors.h"
#include "net/server_slots.h"
#include "rules/social/ranking.h"

#include <map>

class Game;
class Net;

class Servers : public Tracked {
public:
	static constexpr std::string_view ASK = "두룽?", ANSWER = "두룽!";
	static constexpr double FRESH = 6, ASK_EVERY = 2, SCAN_AFTER = 4;  // s
	static constexpr int    SCAN_PER_FRAME = 60;

	struct Answer {
		int         slot = 0, players = 0;
		std::string roster, name;
	};
	struct Seen : Answer {
		std::string host;
		double      age = 0;  // s
	};
	struct Row {
		int         slot = 0, players = 0;
		bool        open = false, full = false;
		std::string host, name, text;  // name: the one that its host gave it, or ""; text: its line in the list, ready to show
	};

	Servers(const Game& game, const Net& net, Doors& doors) : _game(game), _net(net), _doors(doors) {}

	bool can_browse() const;  // there is a network around us
	void start_browsing();    // forgets what was heard before
	void stop_browsing() { _asker.reset(); }
	bool scanning() const { return !_scan.empty(); }

	Signal<>         list_changed;
	std::vector<Row> rows() const;  // all ten
	std::vector<Ranking::Row> others_rows() const;  // players on other servers

	void tick(double seconds);  // each frame, real seconds

	// ---- what travels
	static std::string           pack(const Answer& answer);
	static std::optional<Answer> read(std::string_view text);
	static bool                  near(std::string_view ip);  // of a local network, or of this machine

private:
	struct Target { std::string host; int port; };

	const Game& _game;
	const Net& _net;
	Doors&     _doors;
	int        _beacon_slot = -1;
	std::unique_ptr<Datagrams> _beacon, _asker;
	std::map<int, Seen> _seen;  // by slot
	std::vector<Target> _scan;  // addresses that are still to be asked; the last one is next
	double _ask_wait = 0, _quiet = 0;  // s
	bool   _scanned  = false;

	std::string roster() const;
	void watch_room();
	void answer_questions();
	void ask_all();
	bool hear_answers();
	bool grow_old(double seconds);
	void begin_scan();
	void scan();
};
