#include "rules/social/board.h"

#include "core/wall_clock.h"
#include "core/warn.h"

#include <algorithm>

static void fields(Fields& f, Board::Post& post) {
	f("id", post.id);
	f("author", post.author);
	f("text", post.text);
	f("when", post.when);
}

namespace {

std::optional<std::vector<Board::Post>> read(std::string_view text) {
	const std::optional<Json> json = Json::parse(text);
	if (!json || !json->is_map() || (json->has("posts") && !(*json)["posts"].is_list())) return std::nullopt;
	std::vector<Board::Post> posts;
	for (const Json& one : (*json)["posts"].items()) {
		if (posts.size() == Board::MAX_POSTS) break;
		if (!one.is_map()) continue;
		posts.push_back(from_json<Board::Post>(one));
		Board::Post& post = posts.back();
		for (std::string* words : {&post.author, &post.text, &post.when}) *words = cut(*words, 0, Board::MAX_LEN);  // a host may send anything
	}
	return posts;
}

}  // namespace

Board::Board(const Folders& folders, const WallClock& clock) : _path(folders.in_user("board.json")), _clock(clock) { come_home(); }

Result Board::add_post(std::string_view author, std::string_view text, Writer writer) {
	Post post{0, trim(author), cut(trim(text), 0, MAX_LEN), _clock.stamp()};
	if (post.author.empty()) post.author = "이름 없는 사람";
	if (post.text.empty()) return refuse("빈 종이는 못 붙인다.");
	const double now  = _clock.seconds();
	const auto   last = _last.find(post.author);
	if (last != _last.end() && now - last->second < COOLDOWN) return refuse("방금 붙였잖아. 조금 있다 다시 오게.");
	_last[post.author] = now;

	change([&] {
		for (auto& other : _posts) post.id = std::max(post.id, other.id);
		post.id++;
		make_room(writer);
		_posts.insert(_posts.begin(), post);
		if (writer == Guest) _from_guests.push_back(post.id);
	});
	return ok();
}

// Makes room for one more note: the oldest is taken down. A guest could change their name to get round the pause between two
// notes. So when guests have written many, each new note of theirs replaces one of their own.
void Board::make_room(Writer writer) {
	const auto at = [this](int64_t id) { return std::find_if(_posts.begin(), _posts.end(), [id](const Post& post) { return post.id == id; }); };
	_guests_wrote += writer == Guest;
	if (_posts.size() < MAX_POSTS) return;
	std::erase_if(_from_guests, [&](int64_t id) { return at(id) == _posts.end(); });
	const bool theirs = writer == Guest && _guests_wrote > FROM_GUESTS && !_from_guests.empty();
	_posts.erase(theirs ? at(_from_guests.front()) : _posts.end() - 1);
}

bool Board::remove_post(int64_t id, std::string_view author) {
	bool found = false;
	change([&] { found = std::erase_if(_posts, [&](const Post& post) { return post.id == id && post.author == author; }) > 0; });
	if (found) std::erase(_from_guests, id);  // the next note may get this number
	return found;
}

std::string Board::to_json() const { return Json(Json::Map{{"posts", ::to_json(_posts)}}).text(); }

bool Board::visit(std::string_view json) {
	auto posts = read(json);
	if (!posts) return false;
	_posts    = std::move(*posts);
	_visiting = true;
	changed();
	return true;
}

void Board::come_home() {
	const auto text = SafeFile::load(_path);
	_posts    = (text ? read(*text) : std::nullopt).value_or(std::vector<Post>{});
	_visiting = false;
	_stored   = true;
	changed();
}

// Other windows of the game pin up notes, too. So the file is read again, and our change is made to what it holds now.
void Board::change(const std::function<void()>& change) {
	if (_visiting) {
		change();
		return changed();
	}
	if (auto text = SafeFile::load(_path); text && !read(*text)) SafeFile::set_aside(_path);
	bool done = false;
	_stored   = SafeFile::change(_path, [&](const std::optional<std::string>& now) -> std::optional<std::string> {
		if (auto posts = now && _stored ? read(*now) : std::nullopt) _posts = std::move(*posts);
		change();
		done = true;
		return to_json();
	}) == SafeFile::Stored;
	if (!done) change();
	if (!_stored) warn("게시판을 저장할 수 없습니다: %s", _path);
	changed();
}
