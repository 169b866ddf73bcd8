#include "net/lan_addresses.h"

#include "core/text.h"

#include <algorithm>
#include <array>

namespace {

constexpr const char* FAKE[] = {"wsl", "vethernet", "virtual", "vmware", "vbox", "hyper-v", "hyperv", "loopback", "bluetooth",
                                "tap", "tun", "docker", "zerotier", "hamachi", "teredo", "isatap", "npcap"};
constexpr const char* WIRELESS[] = {"wi-fi", "wifi", "wlan", "무선"};
constexpr const char* WIRED[]    = {"ethernet", "이더넷"};

bool any_of(std::string_view name, const auto& words) {
	return std::any_of(std::begin(words), std::end(words), [&](const char* word) { return contains(name, word); });
}

// Reads four whole numbers between dots; whether they are small enough for an address is checked later.
std::optional<std::array<int64_t, 4>> four_numbers(std::string_view ip) {
	auto                   parts = split(ip, ".");
	std::array<int64_t, 4> numbers{};
	if (parts.size() != 4) return {};
	for (size_t i = 0; i < 4; i++)
		if (!read_whole(parts[i], numbers[i])) return {};
	return numbers;
}

}  // namespace

LanAddresses::Address LanAddresses::parse_address(std::string_view text) {
	Address address;
	address.host = trim(text);
	if (address.host.empty()) return {refuse("친구 방 주소를 적어야 해.")};
	if (size_t colon = address.host.rfind(':'); colon != std::string::npos && colon > 0) {
		int64_t port = 0;
		if (!read_whole(address.host.substr(colon + 1), port)) return {refuse("주소 뒤 숫자가 이상해.")};
		if (port < 1024 || port > 65535) return {refuse("방 번호는 1024~65535 사이여야 해.")};
		address.port = int(port);
		address.host.resize(colon);
	}
	if (address.host == "localhost") address.host = "127.0.0.1";
	if (split(address.host, ".").size() != 4) return {refuse("주소는 192.168.0.5처럼 점 세 개로 적어.")};
	auto numbers = four_numbers(address.host);
	if (!numbers || std::any_of(numbers->begin(), numbers->end(), [](int64_t n) { return n < 0 || n > 255; }))
		return {refuse("주소에 0~255 밖의 숫자가 있어.")};
	address.host = fill("%d.%d.%d.%d", (*numbers)[0], (*numbers)[1], (*numbers)[2], (*numbers)[3]);
	return address;
}

bool LanAddresses::is_lan_ip(std::string_view ip) {
	auto n = four_numbers(ip);
	if (!n) return false;
	return ((*n)[0] == 192 && (*n)[1] == 168) || (*n)[0] == 10 || ((*n)[0] == 172 && (*n)[1] >= 16 && (*n)[1] <= 31);
}

bool LanAddresses::is_fake_nic(std::string_view name) { return any_of(lower(name), FAKE); }

int LanAddresses::nic_rank(std::string_view name, std::string_view ip) {
	std::string small = lower(name);
	bool        wired = any_of(small, WIRED) || small.starts_with("en") || small.starts_with("eth");
	return (any_of(small, WIRELESS) ? 0 : wired ? 10 : 50) + (ip.starts_with("172.") ? 100 : 0);
}

std::vector<std::string> LanAddresses::pick_lan_ips(const std::vector<NetCard>& cards) {
	std::vector<std::pair<int, std::string>> found;
	for (auto& card : cards) {
		if (is_fake_nic(card.name)) continue;
		for (auto& ip : card.addresses)
			if (is_lan_ip(ip) && std::none_of(found.begin(), found.end(), [&](auto& row) { return row.second == ip; })) found.push_back({nic_rank(card.name, ip), ip});
	}
	std::stable_sort(found.begin(), found.end(), [](auto& a, auto& b) { return a.first < b.first; });
	std::vector<std::string> best;
	for (auto& [rank, ip] : found) best.push_back(ip);
	return best;
}
