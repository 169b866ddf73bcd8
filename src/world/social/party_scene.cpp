#include "world/social/party_scene.h"

#include "core/hangul.h"
#include "core/text.h"
#include "net/net.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/social/party.h"
#include "world/stage.h"

PartyScene::PartyScene(Stage& stage) : _stage(stage) {
	_stage.net.calls.party.heard.connect(*this, [this](PeerId from, std::string kind) { hear(from, kind); });
	_stage.net.left.connect(*this, [this](PeerId who, std::string) { _stage.game.party.remove_member(who); });
	_stage.net.status_changed.connect(*this, [this](std::string) {
		if (_stage.net.alone()) _stage.game.party.disband();
	});
}

void PartyScene::hear(PeerId from, const std::string& kind) {
	Party&            party = _stage.game.party;
	const std::string who   = _stage.net.name_of(from);
	if (kind == "invite") {
		if (!party.is_member(from) && !party.has_room()) {
			_stage.net.tell(_stage.net.calls.party, from, "decline");
			return _stage.toast(fill("같이 사냥이 꽉 차서 %s%s 못 받았어(%d명까지).", who, Hangul::josa(who, "을", "를"), Party::MAX_SIZE));
		}
		party.add_member(from);
		_stage.net.tell(_stage.net.calls.party, from, "accept");
		_stage.toast(fill("%s%s 같이 사냥! 같은 몬스터를 같이 때리면 경험치가 %s 로 들어와.", who, Hangul::josa(who, "과", "와"), Party::bonus_label(party.size())));
		warn_of_gap();
	} else if (kind == "accept") {
		if (!party.is_invited(from) || !party.add_member(from)) return;
		_stage.toast(fill("%s%s 좋다고 했어! 이제 같이 사냥이야 (%d명).", who, Hangul::josa(who, "이", "가"), party.size()));
		warn_of_gap();
	} else if (kind == "decline") {
		party.remove_member(from);
		_stage.toast(fill("%s%s 지금 안 한다고 했어.", who, Hangul::josa(who, "은", "는")));
	} else if (kind == "leave") {
		party.remove_member(from);
		_stage.toast(fill("%s%s 같이 사냥을 그만뒀어.", who, Hangul::josa(who, "이", "가")));
	}
}

void PartyScene::warn_of_gap() {
	std::vector<int> levels{_stage.game.player.level()};
	for (PeerId member : _stage.game.party.members())
		if (const Peer* peer = _stage.net.peer(member)) levels.push_back(peer->score.level);
	if (const std::string warning = Party::gap_warning(levels); !warning.empty()) _stage.toast(warning);
}
