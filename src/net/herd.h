// What a host tells about its monsters, ten times a second: one message for those of one place, with a short row for each.
// A message is never larger than one datagram, or it would get lost more often.
#pragma once
#include "core/geometry.h"
#include "net/lines/line.h"

#include <string>
#include <vector>

struct HerdRow {
	static constexpr int KINDS = 4;  // of strike

	int     slot = 0;            // "field#3" is number 3 of the field
	Vec3    at{0};               // to a centimetre
	double  yaw = 0;
	int64_t hp = 1, hp_max = 1;
	bool    rare = false;
	double  tell = 0;            // s until it strikes; 0 while it isn't winding up
	int     kind = 0;            // of strike, as MonsterBody counts them
	PeerId  whom = 0;            // the player at whom it aims

	void pack(auto& p) {
		int x = cut(at.x, 100), y = cut(at.y, 100), z = cut(at.z, 100), turn = cut(yaw, 50), left = cut(tell, 20);
		p(slot, x, y, z, turn, hp, hp_max, rare, left, kind, whom);
		at = {x / 100.0, y / 100.0, z / 100.0}, yaw = turn / 50.0, tell = left / 20.0;
	}

private:
	static int cut(double value, double parts) { return int(rounded(clamp(value, -1e6, 1e6) * parts)); }
};

struct Herd {
	static constexpr size_t MOST = 32;  // rows

	std::string          place;  // the beginning of its monsters' keys
	std::vector<HerdRow> rows;

	void pack(auto& p) { p(place, rows); }
};

bool fair_herd(int64_t& number, Herd& herd);
