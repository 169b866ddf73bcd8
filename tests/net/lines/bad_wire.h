// A bad network on this machine, for real lines: what is sent to its port comes out at the host's, or doesn't. Time passes
// only by `pass`, also ENet's.
#pragma once
#include "core/random.h"
#include "core/text.h"
#include "net/lines/udp_socket.h"

#include <enet/enet.h>

#include <map>

class BadWire {
public:
	double loss = 0, twice = 0;    // 0..1
	double delay = 0, jitter = 0;  // s; when jitter is longer than the time between two packets, they arrive in the wrong order
	bool   silent = false;

	void open(int host_port) {
		_host = host_port;
		for (_port = host_port; !_guests; ) _guests = UdpSocket::open(++_port);
	}
	int port() const { return _port; }

	void pass(double seconds) {
		_now += seconds;
		enet_time_set(enet_time_get() + enet_uint32(seconds * 1000));
		while (auto letter = _guests->next()) {
			auto& way = _ways[letter->port];
			if (!way) way = UdpSocket::open(0);
			take(way.get(), _host, letter->text);
		}
		for (auto& [guest, way] : _ways)
			while (auto letter = way->next()) take(_guests.get(), guest, letter->text);
		for (auto mail = _mail.begin(); mail != _mail.end() && mail->first <= _now; mail = _mail.erase(mail))
			mail->second.by->send("127.0.0.1", mail->second.to, mail->second.text);
	}

private:
	struct Mail { Datagrams* by; int to; std::string text; };

	int    _host = 0, _port = 0;
	double _now  = 0;
	Random _dice{7};
	std::unique_ptr<UdpSocket>                _guests;  // where guests knock
	std::map<int, std::unique_ptr<UdpSocket>> _ways;    // sockets that lead to the host, by the guest's port
	std::multimap<double, Mail>               _mail;

	void take(Datagrams* by, int to, const std::string& text) {
		if (silent || _dice.real() < loss) return;
		for (bool again = _dice.real() < twice;; again = false) {
			_mail.emplace(_now + delay + jitter * _dice.real(-1, 1), Mail{by, to, text});
			if (!again) return;
		}
	}
};
