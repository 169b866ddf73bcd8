#include "net/post.h"

#include "net/packing.h"

#include <map>

void Post::put(bool reliable, Letter letter) { (reliable ? _sure : _loose).push_back(std::move(letter)); }

std::vector<PeerId> Post::writers_of_more_than(size_t bytes) const {
	std::map<PeerId, size_t> waits;
	for (const Letter& letter : _sure) waits[letter.from] += sizeof(Letter) + letter.message.size();
	std::vector<PeerId> writers;
	for (auto [writer, size] : waits)
		if (size > bytes) writers.push_back(writer);
	return writers;
}

void Post::drop(PeerId writer) {
	std::erase_if(_sure, [writer](const Letter& letter) { return letter.from == writer; });
}

void Post::send(Line& line, double seconds) {
	_wait -= seconds;
	if (_wait > 0 || line.state() != Line::Open) return;
	_wait = line.gather();
	size_t count = 0, bytes = 0;
	while (count < _sure.size() && bytes < A_FRAME) bytes += _sure[count++].message.size();
	std::vector<Letter> later(std::make_move_iterator(_sure.begin() + std::ptrdiff_t(count)), std::make_move_iterator(_sure.end()));
	_sure.resize(count);
	pack(line, true, _sure, Line::MAX_PACKET);
	pack(line, false, _loose, SMALL);
	_sure = std::move(later);
	line.flush();
}

void Post::send_all(Line& line) {
	while (line.state() == Line::Open && !(_sure.empty() && _loose.empty())) send(line, 1e9);
}

// Letters to the same players that follow each other share a packet. Their order must stay: a monster's death is told to
// all before the reward is told to one.
void Post::pack(Line& line, bool reliable, std::vector<Letter>& letters, size_t full) {
	Packer packet;
	PeerId to = EVERYBODY;
	auto   post = [&] {
		if (!packet.bytes.empty()) line.send(to, reliable, packet.bytes);
		packet.bytes.clear();
	};
	for (Letter& letter : letters) {
		PeerId target = line.me() == HOST ? letter.to : HOST;
		if (target != to || packet.bytes.size() + letter.message.size() + 16 > full) post();
		to = target;
		packet(letter);
	}
	post();
	letters.clear();
}

std::vector<Letter> Post::open(std::string_view packet) {
	std::vector<Letter> letters;
	Unpacker            reader(packet);
	while (reader.more()) {
		Letter letter;
		reader(letter);
		if (!reader.good()) break;
		letters.push_back(std::move(letter));
	}
	return letters;
}
