// The notes on the village's board, newest first. In a room with friends everybody sees the host's board; guests get their
// own back when they leave.
#pragma once
#include "core/fields.h"
#include "core/result.h"
#include "core/safe_file.h"
#include "core/signal.h"

#include <map>

class WallClock;

class Board {
public:
	static constexpr size_t MAX_POSTS = 50, MAX_LEN = 200;  // characters
	static constexpr double COOLDOWN = 20;                  // s that must pass between two notes under one name
	static constexpr size_t FROM_GUESTS = 10;               // so many notes by guests may replace the oldest note on a full board; further ones replace a guest's

	struct Post {
		int64_t     id = 0;
		std::string author = "누군가", text;
		std::string when;  // "2026-12-31 09:05"
	};

	Board(const Folders& folders, const WallClock& clock);

	static std::string signature(const std::string& name) { return name.empty() ? "뉴비" : name; }

	Signal<> changed;

	const std::vector<Post>& posts() const { return _posts; }
	bool   visiting() const { return _visiting; }                   // true while a guest sees the host's board here
	enum Writer { Owner, Guest };
	Result add_post(std::string_view author, std::string_view text, Writer writer = Owner);  // one's own board is saved at once
	bool   remove_post(int64_t id, std::string_view author);        // false when the note was written by somebody else

	std::string to_json() const;             // what a host sends its guests
	bool        visit(std::string_view json);  // shows the host's board to a guest; false when `json` is no board, and then nothing has changed
	void        come_home();                 // the player's own notes are shown again, as the file holds them

private:
	std::string       _path;
	const WallClock&  _clock;
	std::vector<Post> _posts;
	bool              _visiting = false, _stored = true;
	std::map<std::string, double, std::less<>> _last;  // by author, s
	std::vector<int64_t> _from_guests;      // ids of theirs that hang, the oldest first
	size_t               _guests_wrote = 0;

	void make_room(Writer writer);

	void change(const std::function<void()>& change);
};
