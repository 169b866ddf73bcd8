#include "net/lines/machine_doors.h"

#include "core/text.h"
#include "net/lines/relay_line.h"

#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#else
#include "net/lines/enet_line.h"
#include "net/lines/udp_socket.h"
#endif

namespace {

class MachineDoors : public Doors {
public:
	explicit MachineDoors(Reach reach) : _reach(reach) {}

	std::unique_ptr<Line> join_relay(const std::string& room_url) override {
		if (!may_reach(split(room_url, "://").back())) return nullptr;
		auto socket = WebSocket::open(room_url, [this] { stirred(); });
		return socket ? std::make_unique<RelayLine>(std::move(socket)) : nullptr;
	}

#ifdef __EMSCRIPTEN__
	bool        browser() const override { return true; }
	std::string page_address() const override { return emscripten_run_script_string("location.href"); }
	// The server that the page came from also has rooms, whatever the folder of the page is called.
	std::string nearest_relay() const override { return emscripten_run_script_string("location.origin.replace('http', 'ws')"); }
#else
	std::unique_ptr<Line> host_lan(int port, int guests) override { return EnetLine::host(port, guests); }
	std::unique_ptr<Line> join_lan(const std::string& host, int port) override { return may_reach(host) ? EnetLine::join(host, port) : nullptr; }
	std::vector<NetCard>  cards() const override { return _reach == Reach::Everywhere ? network_cards() : std::vector<NetCard>{}; }

	std::unique_ptr<Datagrams> datagrams(int port) override {
		auto socket = UdpSocket::open(port);
		if (!socket || _reach == Reach::Everywhere) return socket;
		return std::make_unique<NearDatagrams>(std::move(socket), *this);
	}
#endif

private:
	const Reach _reach;

	bool may_reach(std::string_view host) const { return _reach == Reach::Everywhere || host.starts_with("127."); }

	// Sends nothing to other machines.
	struct NearDatagrams : Datagrams {
		std::unique_ptr<Datagrams> socket;
		const MachineDoors&        doors;

		NearDatagrams(std::unique_ptr<Datagrams> socket, const MachineDoors& doors) : socket(std::move(socket)), doors(doors) {}
		bool send(const std::string& host, int port, std::string_view text) override { return doors.may_reach(host) && socket->send(host, port, text); }
		std::optional<Letter> next() override { return socket->next(); }
	};
};

}  // namespace

std::shared_ptr<Doors> machine_doors(Reach reach) { return std::make_shared<MachineDoors>(reach); }
