// Single datagrams over IPv4, and the network cards that lead out of this machine.
#pragma once
#include "net/lines/doors.h"

class UdpSocket : public Datagrams {
public:
	static std::unique_ptr<UdpSocket> open(int port);  // port 0: any free port; null when another program uses it
	~UdpSocket() override;

	bool send(const std::string& host, int port, std::string_view text) override;
	std::optional<Letter> next() override;

private:
	explicit UdpSocket(int handle) : _handle(handle) {}
	const int _handle;
};

std::vector<NetCard> network_cards();
