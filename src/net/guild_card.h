// A guild's record on its way between players.
#pragma once
#include "core/text.h"
#include "rules/character/character_state.h"

struct GuildCard {
	GuildRecord record;

	void pack(auto& p) { p(record.name, record.leader, record.members, record.level, record.exp, record.notice, record.gone, record.removed, record.seal, record.farewells); }
	void tidy() {  // only the sizes: Guild checks the rest later, and reading a message must be quick
		for (Texts* list : {&record.members, &record.gone, &record.removed, &record.farewells})
			if (list->size() > MOST) list->resize(MOST);
	}

	static constexpr size_t MOST = 40;
};
