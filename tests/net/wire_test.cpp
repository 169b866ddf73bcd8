// What players write and wear, on its way to the others.
#include "net/lan_addresses.h"
#include "net/look_and_lands.h"
#include "net/room_code.h"
#include "net/server_slots.h"
#include "rules/home/building.h"

#include "core/text.h"

#include <gtest/gtest.h>

TEST(LanAddresses, reads_what_friends_type) {
	struct { const char* text; const char* read; } cases[] = {
		{" 192.168.0.5 ", "192.168.0.5:27015"}, {"localhost:27020", "127.0.0.1:27020"}, {"", "친구 방 주소를 적어야 해."},
		{"192.168.0.5:80", "방 번호는 1024~65535 사이여야 해."}, {"192.168.0.5:x", "주소 뒤 숫자가 이상해."},
		{":27015", "주소는 192.168.0.5처럼 점 세 개로 적어."}, {"192.168.0.256", "주소에 0~255 밖의 숫자가 있어."}, {"a.b.c.d", "주소에 0~255 밖의 숫자가 있어."}};
	for (auto [text, read] : cases) {
		auto address = LanAddresses::parse_address(text);
		EXPECT_EQ(address ? fill("%s:%d", address.host, address.port) : address.reason, read) << text;
	}
}

TEST(LanAddresses, names_the_likeliest_first) {
	EXPECT_EQ(join(LanAddresses::pick_lan_ips({{"vEthernet (WSL)", {"172.20.0.1"}}, {"Ethernet", {"172.16.0.2", "10.0.0.3", "8.8.8.8"}}, {"Wi-Fi", {"192.168.0.7", "10.0.0.3"}}}), " "),
	          "192.168.0.7 10.0.0.3 172.16.0.2");
}

TEST(RoomCode, can_be_read_out) {
	EXPECT_EQ(RoomCode::make(std::string("\0\x1f\x20\xff", 4)), "A9A9A9");
	EXPECT_EQ(RoomCode::normalize(" ab c2 34 "), "ABC234");
	EXPECT_EQ(RoomCode::normalize("ABC10O"), "");
	EXPECT_EQ(RoomCode::url(" ws://somewhere// ", "ABC234", false), "ws://somewhere/room/ABC234?role=join");
	struct { const char *page, *told; } cases[] = {
		{"", "ABC234"}, {"http://localhost:8000/", "ABC234"}, {"http://127.0.0.1:8000/?code=XYZ789", "ABC234"},
		{"http://192.168.0.7:8000/", "http://192.168.0.7:8000/?code=ABC234"}, {"https://play.example.org/a/?code=XYZ789#x", "https://play.example.org/a/?code=ABC234"},
	};
	for (auto [page, told] : cases) EXPECT_EQ(RoomCode::invitation(page, "ABC234"), told);
}

TEST(ServerSlots, tell_how_full_they_are) {
	using namespace ServerSlots;
	EXPECT_EQ(line_of(1, 21, true, " 우리|집\n"), "2. 우리집   21 / 30명 · 북적북적");
	EXPECT_EQ(line_of(2, 0, false), "3번 서버   비어 있음 (내가 열고 이름도 정하기)");
	EXPECT_EQ(crowd_word(20) + crowd_word(8) + crowd_word(30), "적당해널널해꽉 참");
	EXPECT_EQ(name_of(12) + short_name_of(12), "이상한 서버?");
	EXPECT_EQ(short_name_of(2, "\u3164"), short_name_of(2, ""));  // a letter that nobody sees
	EXPECT_EQ(port_of(15), 27024);
}

TEST(Look, is_made_of_what_we_know) {
	Look look{.right = "sword:steel:excalibur", .left = "greatsword:gold"};
	look.worn[GearSlot::Body] = "plate:rainbow";
	look.worn[GearSlot::Feet] = "helm:steel";
	look.tidy();
	EXPECT_EQ(join({look.right, look.left, look.worn[GearSlot::Body], look.worn[GearSlot::Feet]}, " "), "sword:steel none plate:iron none");
}

TEST(Lands, travel_whole_and_small) {
	Lands lands;
	for (int i = 0; i < 9; i++) {
		Land& land = lands[fill("%d:-3", i)];
		land.name  = "여름 별장과 넓은 마당이 있는 집";
		for (int cell = 0; cell < 900; cell++) land.blocks[Building::key_of({cell % 18 - 9, cell / 324, cell / 18 % 18 - 9})] = cell % 2 ? "lamp@3" : "lamp";
	}
	lands["nowhere"].blocks["0,0,0"] = "lamp";
	PackedLands packed = pack_lands(lands);
	size_t      bytes  = 0;
	for (auto& land : packed) bytes += land.blocks.size() * 3;
	EXPECT_LT(bytes, 30'000u);
	packed[0].blocks.push_back(-1), packed[0].blocks.push_back(1 << 30);
	Lands seen;
	for (auto& land : packed) unpack_land(land, seen);
	ASSERT_EQ(seen.size(), 9u);
	for (auto& [id, land] : seen) EXPECT_EQ(Building::placed(land.blocks).size(), id == "8:-3" ? 0u : 900u) << id;  // of the ninth, others only learn whose it is
	EXPECT_EQ(seen["0:-3"].name, "여름 별장과 넓은 마당");
}
