// All kinds of pets, met or not: which one follows the player, and what they are called.
#include "rules/game.h"
#include "rules/life/pet.h"
#include "rules/people/gossip.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "sound/sfx.h"

#include <algorithm>

namespace {

void pick(const Desk& desk, const PetSpecies& pet) {
	Game& game = desk.game;
	game.pets.set_active(game.player.state, pet.id);
	bool follows = Pet::active_id(game.player.state) == pet.id;
	if (game.player.is_owner()) desk.toast("주인장은 친구들이 모두 따라다닌다. (앞장서는 친구만 바뀐다)");
	else desk.toast(follows ? ::fill("%s를 데리고 다닌다!", pet.name) : "친구를 집에 두고 왔다.");
}

void name(const Desk& desk, const PetSpecies& pet, const std::string& nick) {
	auto named = desk.game.pets.rename(desk.game.player.state, pet.id, nick);
	if (!named) return desk.toast(named.reason.empty() ? "안 되는데?" : named.reason);
	desk.windows.open(pets_window(desk));
	if (named.nick.empty()) return desk.toast(fill("이름을 지웠다. 그냥 %s라고 부르자.", pet.name));
	desk.sfx.play("unlock");
	desk.toast(fill("%s! 좋은 이름이야. (마을 사람들은 다르게 부를 거다)", named.nick));
	desk.game.gossip.record("pet_named", {named.nick});
}

// A window of its own for naming one pet, with the text field at the top, because a phone's keyboard covers the rest.
Page name_window(const Desk& desk, const PetSpecies& pet, const std::string& nick) {
	return {
		.title   = "펫 이름 짓기",
		.field   = fill("이름을 지어 줘 (%d글자까지)", Pet::MAX_NICK),
		.typed   = nick,
		.longest = Pet::MAX_NICK,
		.rows    = [&desk, &pet](const Page::Asked& asked) {
			const std::string nick = trim(asked.text);
			return Rows::List{
				Rows::note(::fill("%s를 뭐라고 부를까?", pet.name)),
				{.text = nick.empty() ? "[이름 지우기]" : ::fill("[%s라고 부르기]", nick), .press = [&desk, &pet, nick] { name(desk, pet, nick); }, .takes_enter = true},
				Rows::back(desk, pets_window),
			};
		},
	};
}

}  // namespace

Page pets_window(const Desk& desk) {
	return {
		.title   = "펫" + desk.game.platform.hint(" (F3)", "", ""),
		.rows    = [&desk](const Page::Asked&) {
			auto pets = Pet::rows(desk.game.player.state);
			auto have = std::count_if(pets.begin(), pets.end(), [](auto& pet) { return pet.have; });
			Rows::List rows{Rows::heading(fill("친구 %d / %d 마리를 만났어. 몬스터를 잡다 보면 아주 가끔 알이 나온다.", have, pets.size()))};
			for (auto& pet : pets) {
				if (!pet.have) {
					rows.push_back(Rows::note(Pet::line_of(pet), Tok::INK_OFF));
					continue;
				}
				const PetSpecies* species = pet.species;
				rows.push_back({.text   = Pet::line_of(pet) + (pet.active ? "   [집에 두고 오기]" : "   [데리고 다니기]"), .item = species->egg,
				                .press  = [&desk, species] { pick(desk, *species); },
				                .beside = {{.text = "이름 짓기", .press = [&desk, species, nick = pet.nick] { desk.windows.open(name_window(desk, *species, nick)); }}}});
				rows.push_back(Rows::note(std::string("      ") + species->desc, Tok::INK_SUB));
			}
			rows.push_back(Rows::note("펫은 같이 사냥하면 레벨이 오른다. Lv.20이 끝. 같은 알을 또 쓰면 경험치가 된다."));
			rows.push_back(Rows::note("이름을 지어 주면 마을 사람들이 그 이름을 제멋대로 부르며 수군거린다."));
			return rows;
		},
	};
}
