// Where friends on the same network find this machine, and what they may type.
#pragma once
#include "core/result.h"
#include "net/lines/doors.h"
#include "net/server_slots.h"

namespace LanAddresses {

struct Address : Result {
	std::string host;
	int         port = ServerSlots::BASE_PORT;
};
Address parse_address(std::string_view text);  // "192.168.0.5", "192.168.0.5:27016", "localhost"

bool is_lan_ip(std::string_view ip);        // of a home or an office
bool is_fake_nic(std::string_view name);    // a network that exists inside this machine only
int  nic_rank(std::string_view name, std::string_view ip);  // the lower, the likelier friends are there
std::vector<std::string> pick_lan_ips(const std::vector<NetCard>& cards);  // the likeliest first

}  // namespace LanAddresses
