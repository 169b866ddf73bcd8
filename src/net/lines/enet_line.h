// A line over the local network: UDP by ENet. The host tells each guest its id first of all.
#pragma once
#include "net/lines/line.h"

#include <deque>
#include <memory>

struct _ENetEvent;
struct _ENetHost;
struct _ENetPeer;

class EnetLine : public Line {
public:
	static std::unique_ptr<EnetLine> host(int port, int guests);  // null when another program uses the port
	static std::unique_ptr<EnetLine> join(const std::string& ip, int port);
	~EnetLine() override;  // tells everybody who is still there that we are gone

	void        poll() override;
	State       state() const override { return _state; }
	PeerId      me() const override { return _me; }
	std::string reason() const override { return _reason; }
	std::optional<Event> next() override;

	void send(PeerId to, bool reliable, std::string_view packet) override;
	void flush() override;
	void drop(PeerId guest) override;
	void close() override;

private:
	EnetLine(_ENetHost* socket, int guests) : _socket(socket), _guests(guests) {}

	_ENetHost*        _socket;
	const int         _guests;  // 0 for the line of a guest
	State             _state  = Connecting;
	PeerId            _me     = 0, _newest = HOST;
	bool              _ending = false;
	std::string       _reason;
	std::deque<Event> _events;

	void take(const _ENetEvent& event);
	void admit(_ENetPeer& guest);
	void lose(_ENetPeer& other, unsigned why);
	_ENetPeer* peer_of(PeerId id) const;
	int  present() const;
};
