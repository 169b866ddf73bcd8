// Monsters on an empty field, and somebody who may fight back. There is no window and no game.
#pragma once
#include "../player/field.h"

#include "actors/monsters/monster_body.h"

struct Den : Field {
	MonsterLinks links{models};
	Node*        holder = &scene.root().make<Node>("Den");
	int64_t      began  = scene.steps();
	int          slots  = 0;

	using Field::Field;

	static Monster record(const std::string& id, const std::string& ai, int64_t hp = 100) {
		Monster monster;
		monster.id = monster.name = id;
		monster.ai    = ai;
		monster.hp    = hp;
		monster.boss  = true;  // so that it has exactly `hp` hit points: those of others are changed by Balance
		monster.level = 5;
		return monster;
	}

	MonsterBody& monster(const Monster& record, const Vec3& feet, const Leash& leash = {}) {
		auto& made = holder->make<MonsterBody>(links, record, feet, leash);
		made.slot  = slots++;
		made.targets.emplace_back(*body);
		made.sleep(false);
		return made;
	}

	void look_at(const Node& somebody) {
		Vec3 way = somebody.world_at() - body->world_at();
		body->camera.yaw(std::atan2(-way.x, -way.z));
	}

	int steps() const { return int(scene.steps() - began); }

	StaticBody& wall(const Vec3& middle, const Vec3& size) { return scene.root().make<StaticBody>("Wall", std::vector{Collider::box(size)}, middle); }
};
