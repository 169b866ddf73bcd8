#include "net/lines/machine_doors.h"

#include "net/lines/relay_line.h"

namespace {

class MachineDoors : public Doors {
public:
	std::unique_ptr<Line> join_relay(const std::string& room_url) override {
		auto socket = WebSocket::open(room_url);
		return socket ? std::make_unique<RelayLine>(std::move(socket)) : nullptr;
	}
};

}  // namespace

std::shared_ptr<Doors> machine_doors() { return std::make_shared<MachineDoors>(); }
