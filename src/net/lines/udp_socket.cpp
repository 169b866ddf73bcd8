#include "net/lines/udp_socket.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>

static std::string text_of(const in_addr& address) {
	char text[INET_ADDRSTRLEN] = "";
	inet_ntop(AF_INET, &address, text, sizeof text);
	return text;
}

std::unique_ptr<UdpSocket> UdpSocket::open(int port) {
	int handle = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
	if (handle < 0) return nullptr;
	std::unique_ptr<UdpSocket> opened(new UdpSocket(handle));
	const int   yes = 1;
	sockaddr_in at{};
	at.sin_family = AF_INET;
	at.sin_port   = htons(uint16_t(port));
	setsockopt(handle, SOL_SOCKET, SO_BROADCAST, &yes, sizeof yes);
	if (bind(handle, reinterpret_cast<sockaddr*>(&at), sizeof at) != 0) return nullptr;
	return opened;
}

UdpSocket::~UdpSocket() { close(_handle); }

bool UdpSocket::send(const std::string& host, int port, std::string_view text) {
	sockaddr_in to{};
	to.sin_family = AF_INET;
	to.sin_port   = htons(uint16_t(port));
	if (inet_pton(AF_INET, host.c_str(), &to.sin_addr) != 1) return false;
	return sendto(_handle, text.data(), text.size(), 0, reinterpret_cast<sockaddr*>(&to), sizeof to) == ssize_t(text.size());
}

std::optional<Datagrams::Letter> UdpSocket::next() {
	std::array<char, 65536> buffer;
	sockaddr_in from{};
	socklen_t   length = sizeof from;
	ssize_t     size   = recvfrom(_handle, buffer.data(), buffer.size(), 0, reinterpret_cast<sockaddr*>(&from), &length);
	// Linux reports here that nobody listened where an earlier question went. That is no letter; the next one may be
	// waiting behind it.
	while (size < 0 && (errno == ECONNREFUSED || errno == EINTR))
		size = recvfrom(_handle, buffer.data(), buffer.size(), 0, reinterpret_cast<sockaddr*>(&from), &length);
	if (size < 0) return {};
	return Letter{text_of(from.sin_addr), ntohs(from.sin_port), {buffer.data(), size_t(size)}};
}

std::vector<NetCard> network_cards() {
	std::vector<NetCard> cards;
	ifaddrs* first = nullptr;
	if (getifaddrs(&first) != 0) return cards;
	for (ifaddrs* one = first; one; one = one->ifa_next) {
		if (!one->ifa_addr || one->ifa_addr->sa_family != AF_INET || !(one->ifa_flags & IFF_UP)) continue;
		auto card = std::find_if(cards.begin(), cards.end(), [&](const NetCard& known) { return known.name == one->ifa_name; });
		if (card == cards.end()) card = cards.insert(card, NetCard{one->ifa_name, {}});
		card->addresses.push_back(text_of(reinterpret_cast<sockaddr_in*>(one->ifa_addr)->sin_addr));
	}
	freeifaddrs(first);
	return cards;
}
