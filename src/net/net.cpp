#include "net/net.h"

#include <algorithm>

void Net::open(Role role, Line line) {
	_role = role;
	_line = std::move(line);
}

void Net::send(const AnyCall& call, PeerId to, const std::string& bytes) {
	auto number = std::find(calls.all.begin(), calls.all.end(), &call) - calls.all.begin();
	_line(to, call.way, char(number) + bytes);
}

void Net::arrive(PeerId from, std::string_view message) {
	if (message.empty() || size_t(uint8_t(message[0])) >= calls.all.size()) return;
	AnyCall& call = *calls.all[uint8_t(message[0])];
	if (call.sender == HostOnly && from != HOST) return;
	call.arrive(from, message.substr(1));
}
