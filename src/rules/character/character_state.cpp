#include "rules/character/character_state.h"

// The keys of each small struct, in the order in which they are written. Keys added with `added` are written only once
// they are used.
void fields(Fields& f, GearCopy& copy) {
	f("id", copy.id);
	f("plus", copy.plus);
	f("dur", copy.dur);
	f.rest(copy.unknown);
}

void fields(Fields& f, PetRecord& pet) {
	f("level", pet.level);
	f("exp", pet.exp);
	f.added("nick", pet.nick);
	f.rest(pet.unknown);
}

void fields(Fields& f, Pets& pets) {
	f("owned", pets.owned);
	f("active", pets.active);
	f.rest(pets.unknown);
}

void fields(Fields& f, DailyTaskCard& card) {
	f("week", card.week);
	f("stamps", card.stamps);
	f("box", card.box);
	f("day", card.day);
	f("base", card.base);
	f("taken", card.taken);
	f.rest(card.unknown);
}

void fields(Fields& f, Crop& crop) {
	f("seed", crop.seed);
	f("at", crop.at);
	f.added("rate", crop.rate);
	f.rest(crop.unknown);
}

void fields(Fields& f, Land& land) {
	f("name", land.name);
	f("kind", land.kind);
	f("price", land.price);
	f.added("blocks", land.blocks);
	f.added("crops", land.crops);
	f.rest(land.unknown);
}

void fields(Fields& f, SeenLand& land) {
	f("name", land.name);
	f("kind", land.kind);
	f.rest(land.unknown);
}

void fields(Fields& f, MarketBooth& booth) {
	f("slot", booth.slot);
	f("day", booth.day);
	f("goods", booth.goods);
	f.rest(booth.unknown);
}

void fields(Fields& f, RouletteRecord& record) {
	f("day", record.day);
	f("spins", record.spins);
	f("streak", record.streak);
	f("total", record.total);
	f.rest(record.unknown);
}

void fields(Fields& f, AttendanceCard& card) {
	f("day", card.day);
	f("stamps", card.stamps);
	f("streak", card.streak);
	f("cycles", card.cycles);
	f("marks", card.marks);
	f("total", card.total);
	f.rest(card.unknown);
}

void fields(Fields& f, MountRecord& mount) {
	f("riding", mount.riding);
	f.rest(mount.unknown);
}

void fields(Fields& f, BagSlot& slot) {
	f("id", slot.id);
	f("count", slot.count);
	f.rest(slot.unknown);
}

void fields(Fields& f, PartyApplications& record) {
	f("day", record.day);
	f("used", record.used);
	f.rest(record.unknown);
}

void fields(Fields& f, WandererRecord& record) {
	f("done", record.done);
	f("hidden_done", record.hidden_done);
	f("taken", record.taken);
	f.rest(record.unknown);
}

void fields(Fields& f, Rumour::Facts& facts) {
	f("target", facts.target);
	f("item", facts.item);
	f("num", facts.num);
	f.rest(facts.unknown);
}

void fields(Fields& f, Rumour& rumour) {
	f("id", rumour.id);
	f("kind", rumour.kind);
	f("day", rumour.day);
	f("facts", rumour.facts);
	f.rest(rumour.unknown);
}

void fields(Fields& f, StealFails& fails) {
	f("day", fails.day);
	f("n", fails.n);
	f.rest(fails.unknown);
}

void fields(Fields& f, GuildRecord& guild) {
	f("name", guild.name);
	f("leader", guild.leader);
	f("members", guild.members);
	f("level", guild.level);
	f("exp", guild.exp);
	f("notice", guild.notice);
	f.added("gone", guild.gone);
	f.added("removed", guild.removed);
	f.added("seal", guild.seal);
	f.added("farewells", guild.farewells);
	f.rest(guild.unknown);
}

void fields(Fields& f, CodexRecord& codex) {
	f("seen", codex.seen);
	f("done", codex.done);
	f.rest(codex.unknown);
}

void fields(Fields& f, PendingGift& gift) {
	f("peer", gift.peer);
	f("item", gift.item);
	f("count", gift.count);
	f("left", gift.left);
	f.rest(gift.unknown);
}

namespace {

void slot_copies(Fields& f, std::string_view key, PerSlot<GearCopy>& copies) {
	OrderedMap<GearCopy> by_key;
	if (!f.reading())
		for (const GearSlot slot : ALL_SLOTS)
			if (!copies[slot].plain()) by_key[slot_key(slot)] = copies[slot];
	f(key, by_key);
	if (f.reading())
		for (const GearSlot slot : ALL_SLOTS) copies[slot] = by_key.get(slot_key(slot));
}

// Old saves have the bare name of a land.
void seen_lands(Fields& f, std::string_view key, OrderedMap<SeenLand>& lands) {
	if (!f.reading()) return f.added(key, lands);
	OrderedMap<Json> either;
	f(key, either);
	for (const auto& [id, json] : either) {
		lands[id] = from_json<SeenLand>(json);
		if (json.is_text()) lands[id].name = json.str();
	}
}

}  // namespace

void fields(Fields& f, CharacterState& s) {
	f("name", s.name);
	f("level", s.level);
	f("exp", s.exp);
	f("job", s.job);
	f("growth", s.growth);
	f("job_history", s.job_history);
	f("completed_quests", s.completed_quests);
	f("repeat_count", s.repeat_count);
	f("stats", s.stats);
	f("trials", s.trials);
	f("flags", static_cast<OrderedMap<Json>&>(s.flags));
	f("mastery", s.mastery);
	f("kill_counts", s.kill_counts);
	f("unlocked_jobs", s.unlocked_jobs);
	f("pk_strikes", s.pk_strikes);
	f("chat_offenses", s.chat_offenses);
	f("jail_count", s.jail_count);
	f("save_seed", s.save_seed);
	slot_copies(f, "plus_slots", s.plus_slots);
	f("plus_bag", s.plus_bag);

	f.added("skill_uses", s.skill_uses);
	f.added("job_goal", s.job_goal);
	f.added("pets", s.pets);
	f.added("title", s.title);
	f.added("titles_earned", s.titles_earned);
	f.added("clock", s.clock);
	f.added("first_person", s.first_person);
	f("place", s.place);
	f.added("tasks", s.tasks);
	f.added("lands", s.lands);
	seen_lands(f, "seen_lands", s.seen_lands);
	f.added("market", s.market);
	f.added("daily", s.daily);
	f.added("attend", s.attend);
	f.added("mount", s.mount);
	f("death_pos", s.death_pos);
	f.added("bag_slots", s.bag_slots);
	f.added("show_coord", s.show_coord);
	f.added("rescues", s.rescues);
	f.added("party_apply", s.party_apply);
	f.added("wanderers", s.wanderers);
	f.added("warps", s.warps);
	f.added("land_guide", s.land_guide);
	f.added("rumors", s.rumors);
	f.added("steal_days", s.steal_days);
	f.added("steal_fails", s.steal_fails);
	f.added("guild", s.guild);
	f.added("codex", s.codex);
	f.added("jail_left", s.jail_left);
	f.added("jail_why", s.jail_why);
	f.added("gift_pending", s.gift_pending);
	f.added("plus", s.plus);

	Json run;  // a dungeon run of an earlier session is over
	if (f.reading()) f("run", run);
	f.rest(s.unknown);
}
