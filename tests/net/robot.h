// Somebody who plays without a world: walks about, strikes, talks, changes clothes, and tells others like any player's game.
#pragma once
#include "core/random.h"
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"

#include <filesystem>

class Robot {
public:
	// `home`: the place on the ground where it starts. It never goes farther away from there than `range`.
	Robot(Doors& doors, int number, const Vec3& home, double range = 9)
		: net(game, around, doors), _dice(number + 1), _home(home + Vec3{0, 0.9, 0}), _range(range) {
		game.data.load_all();
		game.player.reset_all();
		game.player.state.name      = fill("로봇%d", number);
		game.player.state.save_seed = number;
		for (auto& item : game.data.items)
			if (GearSlot slot = Equipment::slot_of(item); slot != GearSlot::None && slot != GearSlot::Accessory) _wardrobe[slot].push_back(item.id);
		dress();
		around.at = _home + somewhere();
		_goal     = around.at;
	}
	~Robot() { std::filesystem::remove_all(_folder); }

	void live(double seconds) {
		net.hear();
		walk(seconds);
		act(seconds);
		net.tick(seconds);
	}
	void dress() {
		for (GearSlot slot : ALL_SLOTS)
			if (auto& choice = _wardrobe[slot]; !choice.empty()) game.player.equipment[slot] = choice[size_t(_dice.whole(0, int(choice.size()) - 1))];
	}

private:
	std::string _folder = (std::filesystem::temp_directory_path() / fill("morakan_robot_%d", unpredictable_seed())).string();
	Hardware    _hardware;

public:
	Game         game{{PACKAGE_DIR, _folder}, _hardware};
	Surroundings around;
	Net          net;
	bool         quiet = false;  // true: it stands still, says nothing and never changes its clothes

private:
	Random _dice;
	Vec3   _home, _goal;
	double _range, _rest = 0, _swing = 0, _talk = 3, _change = 5;  // m, s
	PerSlot<std::vector<std::string>> _wardrobe;

	Vec3 somewhere() { return {_dice.real(-_range, _range), 0, _dice.real(-_range, _range)}; }

	void walk(double seconds) {
		constexpr double SPEED = 6;  // m/s
		around.here  = true;
		const Vec3 way = _goal - around.at;
		const double left = std::hypot(way.x, way.z);
		around.speed = 0;
		if (quiet) return;
		if (left > 0.1) {
			around.speed  = SPEED;
			around.facing = blend_angle(around.facing, std::atan2(-way.x, -way.z), std::min(1.0, 9 * seconds));
			around.at += way / left * std::min(left, SPEED * seconds);
		} else if ((_rest -= seconds) <= 0) {
			_rest = _dice.real(0, 4);
			_goal = _home + somewhere();
		}
	}
	void act(double seconds) {
		constexpr double SWING = 0.35;
		constexpr const char* WORDS[] = {"안녕!", "같이 사냥 갈래?", "와, 그 칼 멋지다.", "여기 사람 많네", "나 레벨 올랐어!"};
		if (quiet) return;
		_swing -= seconds;
		around.act       = _swing > 0 ? Act::Swing : Act::None;
		around.act_share = _swing > 0 ? 1 - _swing / SWING : 0;
		if (_swing < -1.5) _swing = around.speed > 0 ? 0 : SWING;
		if ((_talk -= seconds) <= 0) {
			_talk = _dice.real(4, 20);
			net.tell(net.calls.chat, EVERYBODY, WORDS[_dice.whole(0, int(std::size(WORDS)) - 1)]);
		}
		if ((_change -= seconds) <= 0) {
			_change = _dice.real(5, 30);
			dress();
		}
	}
};
