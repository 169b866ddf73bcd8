// Which tune plays and how loud wind, birds and crickets are: by place, hour, season and danger.
#pragma once
#include "rules/travel/map_data.h"

struct Stage;

class MusicChoice {
public:
	static constexpr double BATTLE_RANGE = 15;  // m
	static constexpr double BATTLE_TAIL  = 5;   // s for which the battle's tune goes on after the last blow

	explicit MusicChoice(Stage& stage) : _stage(stage) {}

	void tick(double dt, bool under_water);

	static std::string zone_kind(const MapData::Standing& here, bool in_village);

private:
	Stage& _stage;
	double _wait = 0, _battle_left = 0;  // s
};
