// Two real games on this machine: one opens a server, the other finds it by its name, they greet each other and hunt a rabbit.
#include "hands.h"

#include "net/lines/machine_doors.h"
#include "rules/player/player.h"

#include "../temp_folder.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

namespace {

constexpr const char* SERVER = "MORAKAN_MEETING";  // its name, told to the guest's program

struct Friend {
	TempFolder               folder;
	std::unique_ptr<Program> program;
	std::unique_ptr<Hands>   hands;
	std::string              heard;

	Friend() {
		folder.put("settings.json", R"({"asked": true, "light_gfx": true})");
		program = std::make_unique<Program>(Program::Options{.folders = {PACKAGE_DIR, folder.path}, .headless = true, .doors = machine_doors(Reach::ThisMachine)});
		hands   = std::make_unique<Hands>(*program);
		program->net.said.connect([this](PeerId, std::string name, std::string text) { heard = name + ": " + text; });
		hands->wait_for("친구랑 같이 하기");
		press("친구랑 같이 하기");
	}

	// Waits in real time: if one game ran faster than the other, it would believe that the other is gone.
	template <class What>
	bool soon(What what, double seconds = 60) {
		using Clock = std::chrono::steady_clock;
		for (auto begin = Clock::now(), last = begin; Clock::now() - begin < std::chrono::duration<double>(seconds);) {
			if (what()) return true;
			std::this_thread::sleep_for(std::chrono::milliseconds(5));
			auto now = Clock::now();
			hands->wait(1, std::chrono::duration<double>(now - std::exchange(last, now)).count());
		}
		return false;
	}
	bool press(const std::string& words) {
		auto* button = dynamic_cast<Button*>(hands->see(words));
		if (!button) return false;
		button->press();
		hands->wait(2);
		return true;
	}
	void begin_as(const char* name) {
		ASSERT_TRUE(press("+ 새 캐릭터"));
		hands->type(name);
		hands->tap(Key::Enter, SDLK_RETURN);
		hands->tap(Key::Enter, SDLK_RETURN);
		ASSERT_TRUE(soon([&] { return hands->see("이장:"); })) << "he has the first word";
		for (int line = 0; line < 4; line++) hands->tap(Key::Enter, SDLK_RETURN);
	}
	void say(const char* text) {
		hands->tap(Key::T, SDLK_t, "t");
		hands->type(text);
		hands->tap(Key::Enter, SDLK_RETURN);
	}
	// Both games must strike the same rabbit: of all that are alive, the first by its key.
	bool hunt() {
		World&          world = program->world;
		const GameData& data  = program->game.data;
		const Vec3      meadow = data.zones[data.monsters["grass_rabbit"].zone].origin;
		world.warps.go(world.stage.terrain.snap(meadow, 1), 0);
		int frame = 0;
		return soon([&] {
			if (program->game.player.state.stat("kills") > 0) return true;
			if (frame++ % 30 == 15) program->input.push(mouse_up({0, 0}));
			if (frame % 30) return false;
			MonsterBody* prey = nullptr;
			for (auto& one : world.monsters.all())
				if (!one->dead() && one->shown() && one->data.id == "grass_rabbit" && (!prey || one->key < prey->key)) prey = one.get();
			if (!prey) return false;
			const Vec3 beside = prey->world_at() + Vec3{0, 0, 1.4};
			if (glm::distance(world.stage.body.world_at(), beside) > 1) world.warps.go(world.stage.terrain.snap(beside, 1), 0, false);
			program->input.push(mouse_down({0, 0}));
			return false;
		});
	}
};

}  // namespace

TEST(Meeting, begins_at_the_title_and_ends_with_a_kill_that_pays_both) {
	const std::string name = fill("만남%d", getpid());
	Friend host;
	for (int tries = 0; host.program->net.alone() && tries < 10; tries++) {  // another test on this machine may have taken that server
		ASSERT_TRUE(host.press("공개 서버 고르기 ("));
		host.soon([] { return false; }, 0.5);
		ASSERT_TRUE(host.press("비어 있음"));
		host.hands->type(name);
		ASSERT_TRUE(host.press("이 이름으로 열기"));
	}
	ASSERT_TRUE(host.press("알았어"));
	host.begin_as("가람");

	pid_t guest = fork();
	if (guest == 0) {
		setenv(SERVER, name.c_str(), 1);
		execl("/proc/self/exe", "test_app", "--gtest_filter=Meeting.DISABLED_guest", "--gtest_also_run_disabled_tests", nullptr);
		_exit(127);
	}
	EXPECT_TRUE(host.soon([&] { return host.heard == "나리: 안녕하세요"; }, 120)) << host.heard;
	EXPECT_TRUE(host.hands->see("2/30명"));
	host.say("어서 와");
	EXPECT_TRUE(host.hunt());
	int ended = -1;
	EXPECT_TRUE(host.soon([&] { return waitpid(guest, &ended, WNOHANG) == guest; }, 60));
	EXPECT_EQ(ended, 0) << "what the guest saw stands above";
	EXPECT_TRUE(host.soon([&] { return host.program->net.peers.empty(); }, 10));
}

TEST(Meeting, DISABLED_guest) {
	const char* name = std::getenv(SERVER);
	if (!name) GTEST_SKIP() << "the host's test starts it";
	Friend guest;
	ASSERT_TRUE(guest.press("공개 서버 고르기 ("));
	ASSERT_TRUE(guest.soon([&] { return guest.hands->see(name); }, 10));
	ASSERT_TRUE(guest.press(name));
	guest.begin_as("나리");
	ASSERT_TRUE(guest.soon([&] { return guest.program->net.peers.size() == 1; }));
	guest.soon([] { return false; }, 1);  // the other game must know this player before it shows what they say
	guest.say("안녕하세요");
	EXPECT_TRUE(guest.soon([&] { return guest.heard == "가람: 어서 와"; })) << guest.heard;
	EXPECT_TRUE(guest.hunt());
}
