#include "world/social/party_scene.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/social/party.h"
#include "screens/hud/hud.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "world/stage.h"

#include <algorithm>
#include <utility>

static constexpr double LOOK_EVERY = 0.5;  // s

PartyScene::PartyScene(Stage& stage) : _stage(stage) {
	_stage.wishes.party_invite_requested.connect(*this, [this](int64_t peer) { invite(int(peer)); });
	_stage.wishes.party_leave_requested.connect(*this, [this](int64_t peer) { leave(int(peer)); });
	_stage.net.calls.party.heard.connect(*this, [this](PeerId from, std::string what) { hear(from, what); });
	_stage.net.left.connect(*this, [this](PeerId id, std::string) {
		_stage.game.party.remove_member(id);
		look();
	});
}

void PartyScene::tick(double dt) {
	if (_stage.net.alone() && _stage.game.party.size() > 1) _stage.game.party.disband();
	if ((_look_wait -= dt) <= 0) look();
}

void PartyScene::look() {
	_look_wait    = LOOK_EVERY;
	auto& friends = _stage.surroundings.friends;
	const auto before = std::exchange(friends, {});
	for (const Peer& peer : _stage.net.peers)
		friends.push_back({peer.id, peer.name, peer.own_name, peer.guild, glm::distance(peer.now.at, _stage.surroundings.at),
		                   peer.score.level, peer.score.gold, peer.score.kills, peer.score.achievements});
	// The nearest comes first. But an open window may list them: there no row changes under the pointer, and newcomers come last.
	auto place = [&, keep = _stage.hud.windows.is_open()](const auto& one) {
		return keep ? double(std::find_if(before.begin(), before.end(), [&](auto& other) { return other.id == one.id; }) - before.begin()) : one.away;
	};
	std::stable_sort(friends.begin(), friends.end(), [&](auto& a, auto& b) { return place(a) < place(b); });

	Destination& way = _stage.hud.desk.memory.destination;
	if (!way.peer) return;
	if (const Peer* peer = _stage.net.peer(way.peer)) way.at = {peer->now.at.x, peer->now.at.z};
	else way = {};
}

std::optional<UseOffer> PartyScene::offer() {
	const Peer* near = _stage.net.peer(_stage.net.nearest_peer(_stage.body.world_at(), PlayerBody::TALK_RANGE));
	if (!near) return {};
	return UseOffer{fill("%s와 놀기", near->name), near->draw_at() + Vec3{0, 1.9, 0}};
}

void PartyScene::greet() {
	look();
	_stage.hud.windows.open(company_window(_stage.hud.desk));
}

void PartyScene::invite(int peer) {
	Party& party = _stage.game.party;
	if (_stage.net.alone()) return _stage.toast("먼저 친구랑 같이 하기를 켜야 해.");
	if (party.is_member(peer)) return _stage.toast("이미 같이 사냥하는 친구야.");
	if (!party.has_room()) return _stage.toast(fill("같이 사냥은 %d명까지야.", Party::MAX_SIZE));
	party.note_invited(peer);
	_stage.net.tell(_stage.net.calls.party, peer, "invite");
	_stage.toast(fill("같이 사냥하자고 보냈다! 같은 몬스터를 둘이 때리면 경험치가 합쳐서 %.2f배로 들어와.", Party::size_bonus(2)));
}

void PartyScene::leave(int peer) {
	if (!_stage.game.party.is_member(peer)) return;
	_stage.game.party.remove_member(peer);
	_stage.net.tell(_stage.net.calls.party, peer, "leave");
	_stage.toast(fill("%s 님과 따로 사냥하기로 했다.", _stage.net.name_of(peer)));
}

void PartyScene::hear(int from, const std::string& what) {
	Party&            party = _stage.game.party;
	const std::string name  = _stage.net.name_of(from);
	if (what == "invite") {
		const bool known = party.is_member(from);
		if (!known && !party.add_member(from)) {
			_stage.net.tell(_stage.net.calls.party, from, "decline");
			return _stage.toast(fill("같이 사냥이 꽉 차서 %s를 못 받았어(%d명까지).", name, Party::MAX_SIZE));
		}
		_stage.net.tell(_stage.net.calls.party, from, "accept");
		if (known) return;
		_stage.toast(fill("%s와 같이 사냥! 같은 몬스터를 같이 때리면 경험치가 합쳐서 %.2f배로 들어와.", name, Party::size_bonus(party.size())));
		warn();
	} else if (what == "accept") {
		if (!party.is_invited(from) || !party.add_member(from)) return;
		_stage.toast(fill("%s가 좋다고 했어! 이제 같이 사냥이야 (%d명).", name, party.size()));
		warn();
	} else if (what == "decline" && party.is_invited(from)) {
		party.remove_member(from);
		_stage.toast(fill("%s는 지금 안 한다고 했어.", name));
	} else if (what == "leave" && party.is_member(from)) {
		party.remove_member(from);
		_stage.toast(fill("%s가 같이 사냥을 그만뒀어.", name));
	}
}

void PartyScene::warn() {
	std::vector<int> levels{_stage.game.player.level()};
	for (int id : _stage.game.party.members())
		if (const Peer* peer = _stage.net.peer(id)) levels.push_back(peer->score.level);
	if (std::string warning = Party::gap_warning(levels); !warning.empty()) _stage.toast(warning);
}
