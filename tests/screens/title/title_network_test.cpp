#include "screens/title/title_screen.h"

#include "../../net/ether.h"
#include "../all_windows.h"
#include "../screen_faults.h"

#include "net/net.h"
#include "net/servers.h"
#include "rules/player/save_game.h"

#include <gtest/gtest.h>

namespace {

// A network without servers, so that all ten can be opened; and the address of a page, as in a browser.
struct Way : Ether::Door {
	struct Silence : Datagrams {
		bool                  send(const std::string&, int, std::string_view) override { return true; }
		std::optional<Letter> next() override { return {}; }
	};
	using Ether::Door::Door;
	std::string page;

	bool                       browser() const override { return !page.empty(); }
	std::string                page_address() const override { return page; }
	std::unique_ptr<Datagrams> datagrams(int) override { return std::make_unique<Silence>(); }
};

struct JoiningTitle {
	struct Machine : Hardware {
		bool in_browser = false;
		bool web() const override { return in_browser; }
	};
	TempFolder   user;
	Machine      hardware;
	Input        input;
	Window       window;
	Font         font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui           ui{window, input, font};
	Game         game{{PACKAGE_DIR, user.path}, hardware};
	Surroundings around;
	Way          way;
	Net          net{game, around, way};
	Servers      servers{game, net, way};
	std::unique_ptr<TitleScreen> title;
	std::string  told;

	explicit JoiningTitle(Ether& ether, const ScreenKind& screen = SCREENS[0], const std::string& page = "") : window(input, {.size = screen.size, .headless = true}), way(ether) {
		way.page             = page;
		hardware.in_browser  = !page.empty();
		game.platform.mobile = input.touch_mode = screen.touch;
		title = std::make_unique<TitleScreen>(ui, game, net, servers);
		title->net_started.connect([this](std::string news) { told = news; });
		run();
	}
	void run(std::initializer_list<Event> events = {}) {
		for (auto& event : events) input.push(event);
		input.deliver();
		net.hear();
		title->tick(0.1);
		net.tick(0.1);
		servers.tick(0.1);
		ui.layout();
	}
	Element* see(std::string_view words) const { return ::see(ui, words); }
	void press(std::string_view words) {
		auto* button = dynamic_cast<Button*>(see(words));
		ASSERT_TRUE(button) << words;
		button->press();
		run();
	}
	void write(std::string_view field, const std::string& text) {
		ASSERT_TRUE(see(field)) << field;
		see(field)->take_focus();
		run({typed(text), key_down(Key::Enter), key_up(Key::Enter)});
	}
	const Layer& top() const { return *ui.layers().back(); }
};

}  // namespace

TEST(TitleNetwork, friends_meet_by_code_by_name_and_by_address) {
	Ether ether;
	JoiningTitle host(ether), guest(ether);
	for (JoiningTitle* one : {&host, &guest}) one->press("친구랑 같이 하기");
	host.press("인터넷 방 만들기");
	EXPECT_TRUE(host.see("새 캐릭터 만들기")) << "one begins to play next";
	const std::string code = host.net.room_code();
	ASSERT_TRUE(host.see("인터넷 방을 만들었다!"));
	ASSERT_TRUE(host.see(code));
	EXPECT_EQ(host.told, "인터넷 방을 열었다. 초대 코드는 " + code);
	host.press("복사");
	EXPECT_EQ(host.window.clipboard(), code);
	guest.write("초대 코드 여섯 글자", lower(code.substr(0, 3)) + "-" + code.substr(3));
	guest.run();
	EXPECT_TRUE(guest.net.connected());
	EXPECT_TRUE(guest.see("친구 방에 들어갔다! 이어하기나")) << "and no longer that one is on the way";
	guest.see("방에서 나가기")->take_focus();
	guest.press("방에서 나가기");
	EXPECT_TRUE(guest.net.alone());
	EXPECT_FALSE(guest.see("방에서 나가기"));
	guest.run({pad_down(PadButton::Down)});
	EXPECT_TRUE(guest.ui.focused()) << "with a gamepad one could do nothing any more";

	host.press("방에서 나가기");
	EXPECT_FALSE(host.see(code)) << "that room is gone";
	host.press("친구랑 같이 하기");
	host.press("공개 서버 고르기");
	host.press("3번 서버");
	host.see("융합 서버")->take_focus();
	host.run({typed("우리")});
	host.run({composing("집")});  // the last syllable counts even without Enter
	host.press("이 이름으로 열기");
	EXPECT_TRUE(host.see("3. 우리집을 열었다!"));
	EXPECT_TRUE(host.see("192.168.0.7:27017"));
	host.press("알았어");

	guest.press("친구랑 같이 하기");
	guest.write("친구 방 주소", "192.168.0.7:27017");
	guest.run();
	EXPECT_TRUE(guest.net.connected());
}

TEST(TitleNetwork, says_what_went_wrong_and_where_to_mend_it) {
	Ether ether;
	JoiningTitle title(ether);
	title.press("친구랑 같이 하기");
	title.write("초대 코드 여섯 글자", "ABC23");
	EXPECT_TRUE(title.see("초대 코드 여섯 글자를 그대로 적어 줘."));
	EXPECT_EQ(title.ui.focused(), title.see("ABC23"));
	title.write("친구 방 주소", "192.168.0.300");
	EXPECT_TRUE(title.see("주소에 0~255 밖의 숫자가 있어."));
	title.press("인터넷 방 만들기");

	// Somebody else has the code already: the room gets a new one, and that is the one to read out and to copy.
	JoiningTitle other(ether);
	other.net.host_online(title.net.room_code());
	const std::string taken = other.net.room_code();
	other.run(), other.run();
	EXPECT_NE(other.net.room_code(), taken);
	EXPECT_TRUE(other.see(other.net.room_code()));
	other.press("복사");
	EXPECT_EQ(other.window.clipboard(), other.net.room_code());
}

TEST(TitleNetwork, a_link_leads_a_browser_into_the_room) {
	Ether ether;
	JoiningTitle host(ether, SCREENS[0], "https://play.example/game/?old=1#top");
	host.press("친구랑 같이 하기");
	EXPECT_FALSE(host.see("공개 서버 고르기")) << "there are none in a browser";
	EXPECT_FALSE(host.see("친구 방 주소"));
	host.press("인터넷 방 만들기");
	host.press("복사");
	EXPECT_EQ(host.window.clipboard(), "https://play.example/game/?code=" + host.net.room_code());

	JoiningTitle guest(ether, SCREENS[0], host.window.clipboard());
	guest.run();
	EXPECT_TRUE(guest.net.connected());
	EXPECT_EQ(guest.net.room_code(), host.net.room_code());
	EXPECT_TRUE(JoiningTitle(ether, SCREENS[0], "https://play.example/?code=ABC23").net.alone());
}

TEST(TitleNetwork, fits_every_screen_and_every_hand) {
	for (auto& screen : SCREENS) {
		const Density density(screen);
		Ether ether;
		JoiningTitle title(ether, screen);
		auto  look = [&](const char* what) {
			title.run();
			for (auto& fault : ScreenFaults::of(title.ui, title.top())) ADD_FAILURE() << screen.name << ", " << what << ": " << fault.what;
		};
		look("title");
		title.press("친구랑 같이 하기");
		look("ways");
		title.press("공개 서버 고르기");
		look("servers");
		title.press("1번 서버");
		look("name");
		title.press("← 서버 목록으로");
		title.press("2번 서버");
		title.press("이 이름으로 열기");
		look("addresses");
		title.press("알았어");
		look("server of one's own");
		title.press("방에서 나가기");
		title.press("친구랑 같이 하기");
		title.press("인터넷 방 만들기");
		look("room");
	}
}

TEST(TitleNetwork, shows_a_stranger_all_at_once) {
	for (auto& screen : SCREENS) {
		if (screen.size.y < 720) continue;
		const Density density(screen);
		Ether ether;
		JoiningTitle title(ether, screen);
		SafeFile::make_folder(title.user.in("saves"));
		for (const char* slot : {"1", "2", "3"}) {
			title.game.player.state.name = slot;
			ASSERT_TRUE(title.game.saves.save_to(title.game.saves.slot_path(slot), title.game.player.to_save()));
		}
		for (int i = 0; i < 12; i++) title.run();  // the title looks for new characters once a second
		for (const char* room : {"", "인터넷 방 만들기"}) {
			if (*room) title.press("친구랑 같이 하기"), title.press(room);
			for (const char* words : {"▶ 1", "▶ 3", "+ 새 캐릭터", *room ? "방에서 나가기" : "친구랑 같이 하기", "조작:", "만든 사람 보기", "저절로 저장된다"}) {
				ASSERT_TRUE(title.see(words)) << words;
				const Rect where = title.see(words)->on_screen();
				EXPECT_GE(where.at.y, 12) << screen.name << ", " << words;
				EXPECT_LE(where.end().y, screen.size.y - 12) << screen.name << ", " << words;
			}
		}
	}
}

TEST(TitleNetwork, a_second_tap_presses_nothing_new) {
	Ether ether;
	JoiningTitle title(ether, SCREENS[5]);
	Platform&    platform = title.game.platform;
	auto tap  = [&](Vec2 at) { title.run({finger_down(1, at)}), title.run({finger_up(1, at)}); };
	auto look = [&] { for (int i = 0; i < 10; i++) title.run(); };
	const Vec2 setting = title.see("조작:")->on_screen().centre(), friends = title.see("친구랑 같이 하기")->on_screen().centre() - Vec2{60, 0};
	tap(setting);
	EXPECT_FALSE(platform.mobile);
	platform.mobile = true;
	title.title     = std::make_unique<TitleScreen>(title.ui, title.game, title.net, title.servers);  // the first tap said that one plays with fingers
	title.run();
	tap(setting);
	EXPECT_TRUE(platform.mobile);
	look(), tap(setting);
	EXPECT_FALSE(platform.mobile);

	tap(friends), tap(friends);
	EXPECT_TRUE(title.net.alone()) << "a room opens where one has asked for friends";
	look(), tap(friends);
	EXPECT_FALSE(title.net.alone());
}
