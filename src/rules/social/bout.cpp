#include "rules/social/bout.h"

#include "core/text.h"

#include <utility>

static constexpr int64_t LAST_SERIAL = int64_t{1} << 53;
static constexpr double  SCOLD_EVERY = 1;  // s

Result Bout::ask(const Rival& whom) {
	if (asked() && whom.id == _rival.id) return agree(), ok();  // asking the player who has just asked us means yes
	Result may = _duel.request(whom.name, true);
	if (!may) return may;
	_rival = whom;
	tell(whom.id, {Word::Request});
	return ok();
}

void Bout::answer(bool yes) {
	if (!asked()) return;
	if (yes) return agree();
	const int who = _rival.id;
	reset();
	tell(who, {Word::Decline});
}

void Bout::agree() {
	const int64_t serial = int64_t{++_accepted} * 1000 + me;
	_duel.i_asked = false;
	tell(_rival.id, {Word::Accept, serial});
	begin(_rival, serial);
}

void Bout::begin(const Rival& with, int64_t serial) {
	_rival = with;
	_duel.accept(my_level, with.level);
	_duel.serial = serial;
	_hit_cool = _verdict_wait = _clock_wait = _parting = 0;
	began();
}

int Bout::strike(int64_t attack) {
	if (!fighting()) return 0;
	const int damage = Duel::pvp_damage(attack, _duel.me.level, _duel.foe.level);
	tell(_rival.id, {Word::Hit, _duel.tag(), damage});
	_duel.hit(_duel.foe, damage);
	return damage;
}

void Bout::sweep() {
	if (!fighting()) return;
	tell(_rival.id, {Word::Ult, _duel.tag()});
	_duel.ult(_duel.foe);
}

// Both may give up at once: then the referee was first.
void Bout::give_up(const std::string& why) {
	if (!fighting() || _parting > 0) return;
	if (referee()) return end(false, why);
	tell(_rival.id, {Word::Decline, _duel.serial, 0, true});
	_parting     = Duel::ROUND_GRACE;
	_parting_why = why;
}

void Bout::hear(const Rival& from, const Word& word) {
	const bool ours = _rival.id && from.id == _rival.id, fights = ours && fighting();
	if (fights) _rival.away = from.away;
	const int64_t serial = word.tag < 0 || word.tag > LAST_SERIAL ? 0 : word.tag;

	switch (word.kind) {
	case Word::Request:
		if (ours && _duel.state == Duel::Waiting && _duel.i_asked) {  // both asked at once: that is a yes
			if (referee()) agree();
			return;
		}
		if (!_duel.request(from.name, false)) return tell(from.id, {Word::Decline});
		_rival = from;
		return challenged();

	case Word::Accept:
		if (ours && _duel.state == Duel::Waiting && _duel.i_asked) return begin(from, serial);
		return tell(from.id, {Word::Decline, serial, 0, true});  // too late: we have stopped waiting

	case Word::Decline:
		if (fights && serial == _duel.serial) {
			if (referee()) return end(true, fill("%s 님이 포기했다. ", from.name));
			if (_parting > 0 && !word.you_won) return end(false, _parting_why);
			return end(word.you_won, word.you_won ? fill("%s 님이 포기했다. ", from.name) : "");
		}
		if (ours && serial == 0 && _duel.state == Duel::Waiting) call_off(fill("%s 님이 결투를 거절했다.", from.name));
		return;

	case Word::Hit:
	case Word::Ult:
		if (!fights) {  // the other player believes that we are in a duel
			if (_scold_wait <= 0) tell(from.id, {Word::Decline, word.tag / 100, 0, true});
			_scold_wait = SCOLD_EVERY;
			return;
		}
		if (word.tag != _duel.tag() || _verdict_wait > 0 || _parting > 0) return;
		if (word.kind == Word::Ult) return feel(Duel::ULT_HIT, true);
		if (_hit_cool > 0 || from.away > HIT_RANGE) return;
		_hit_cool = HIT_COOL;
		return feel(word.damage, false);

	case Word::KnockedOut:
		if (!fights || word.tag != _duel.tag() || !referee()) return;
		tell(_rival.id, {Word::Verdict, word.tag, 0, false});
		return end_round(true);

	case Word::Verdict:
		if (fights && word.tag == _duel.tag() && !referee()) end_round(word.you_won);
	}
}

void Bout::feel(int64_t damage, bool great) {
	const int  felt_damage = great ? Duel::ULT_HIT : Duel::sane_hit(damage);
	const bool down        = great ? _duel.ult(_duel.me) : _duel.hit(_duel.me, felt_damage);
	felt(felt_damage, great);
	if (!down || !fighting()) return;
	if (referee()) {
		tell(_rival.id, {Word::Verdict, _duel.tag(), 0, true});
		return end_round(false);
	}
	tell(_rival.id, {Word::KnockedOut, _duel.tag()});
	_verdict_wait = Duel::ROUND_GRACE;
}

void Bout::tick(double seconds) {
	_hit_cool -= seconds;
	_scold_wait -= seconds;
	if (!_rival.id) return;
	if (_duel.tick(seconds)) return call_off("대답이 없다. 결투 신청이 사라졌다.");
	if (!fighting()) return;
	if (_parting > 0 && (_parting -= seconds) <= 0) return end(false, _parting_why);
	if (_verdict_wait > 0 && (_verdict_wait -= seconds) <= 0) return end_round(false);
	if (!_duel.tick_round(seconds)) return;
	if (referee()) {
		const bool i_won = _duel.wins_on_time();
		tell(_rival.id, {Word::Verdict, _duel.tag(), 0, !i_won});
		return end_round(i_won, "시간 끝! ");
	}
	if ((_clock_wait += seconds) >= Duel::ROUND_GRACE) give_up("연결이 고르지 않아 결투를 멈췄다. ");
}

void Bout::end_round(bool i_won, const std::string& why) {
	_verdict_wait = _clock_wait = 0;
	const bool last = _duel.win_round(i_won);
	round_over(i_won, why);
	if (last && fighting()) end(i_won, why);
}

// Forgets the rival before telling them: their answer may arrive while tell() still runs.
void Bout::end(bool i_won, const std::string& why) {
	const int     who    = _rival.id;
	const int64_t serial = _duel.serial;
	reset();
	tell(who, {Word::Decline, serial, 0, !i_won});
	over(i_won, why);
}

void Bout::call_off(const std::string& why) {
	reset();
	called_off(why);
}

void Bout::lose_sight(int peer) {
	if (!_rival.id || peer != _rival.id) return;
	if (_parting > 0) return end(false, _parting_why);
	const bool fought = fighting();
	reset();
	if (fought) over(true, "상대가 나갔다. ");
	else called_off("");
}

void Bout::forget() {
	if (!_rival.id) return;
	const int     who    = _rival.id;
	const int64_t serial = fighting() ? _duel.serial : 0;
	reset();
	tell(who, {Word::Decline, serial, 0, true});
	called_off("");
}

void Bout::reset() {
	_duel.end();
	_rival   = {};
	_parting = _verdict_wait = _clock_wait = 0;
}
