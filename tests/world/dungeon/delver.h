// Somebody who clears a dungeon on foot.
#pragma once
#include "../people/adventurer.h"

#include "rules/dungeon/dungeon.h"

struct Delver : Adventurer {
	const DungeonDef* def;
	DungeonLayout     layout;
	Vec3              origin;

	explicit Delver(const char* id, const Window::Options& screen = {.headless = true}) : Adventurer(screen) { look_at(*game.data.dungeons.find(id)); }

	void look_at(const DungeonDef& dungeon) {
		def    = &dungeon;
		layout = w.dungeons.of(dungeon);
		origin = Dungeon::origin(game.data, dungeon);
	}
	Vec3 place(double x, double z, double y = DungeonLayout::FLOOR_H) const { return origin + Vec3{x, y, z}; }
	Vec3 middle(int room) const { return place(layout.rooms[size_t(room)].cx, layout.rooms[size_t(room)].cz); }
	Vec3 before_the_door(double metres) const {
		Vec2 at = layout.entrance + step_of(layout.entrance_side) * metres;
		return place(at.x, at.y, 0);
	}
	int  room() const { return layout.room_at(body.world_at().x - origin.x, body.world_at().z - origin.z); }
	Node& walls() { return *w.stage.root().find("dungeon_" + def->id); }
	int  doors() {  // that are shut
		int shut = 0;
		walls().each([&](Node& node) { shut += node.name == "Door"; });
		return shut;
	}

	MonsterBody* hunter() {  // the nearest monster that hunts the player
		MonsterBody* found = nullptr;
		for (auto& one : w.monsters.all())
			if (one && !one->dead() && one->hunting() && (!found || w.monsters.away(one->world_at()) < w.monsters.away(found->world_at()))) found = one.get();
		return found;
	}
	// Walks there by keys alone, and fights the monsters on the way.
	bool walk(const Vec3& to, double seconds = 40) {
		for (double t = 0; t < seconds && flat_distance(body.world_at(), to) > 0.9; t += 0.1) {
			if (who.hp * 2 < who.hp_max) input.tap(Key::Num3);
			MonsterBody* foe = hunter();
			if (foe && w.monsters.away(foe->world_at()) < 5) {
				fight(*foe);
				continue;
			}
			Vec3 way = to - body.world_at();
			body.camera.yaw(std::atan2(-way.x, -way.z));
			input.push(key_down(Key::W));
			run(6);
		}
		input.push(key_up(Key::W));
		run(6);
		return flat_distance(body.world_at(), to) <= 1.5;
	}
	bool walk_into(int number) {  // goes there from the room before it
		for (auto& way : layout.corridors)
			if (way.to == number && !walk(place(way.x, way.z))) return false;
		return walk(middle(number));
	}
	std::vector<int> way_to_the_boss() const {
		std::vector<int> rooms;
		for (int at = layout.boss_room(); at > 0; at = layout.rooms[size_t(at)].parent) rooms.insert(rooms.begin(), at);
		return rooms;
	}
	void hunt_in(int number, int kills) {
		for (double t = 0; t < 120 && Dungeon::kills(who.state, def->id) < kills; t += 0.1) {
			MonsterBody* prey = nullptr;
			for (auto& one : w.monsters.all())
				if (one && !one->dead() && one->zone == def->id && layout.room_at(one->world_at().x - origin.x, one->world_at().z - origin.z) == number) prey = one.get();
			if (who.hp * 2 < who.hp_max) input.tap(Key::Num3);
			prey ? fight(*prey) : run(6);
		}
	}
};
