// What windows ask of the world. Whoever fulfils a wish connects to it; what is a mere rule the window calls itself.
#pragma once
#include "core/signal.h"
#include "rules/character/belongings.h"

enum class Setting { Music, Graphics, Speed, Save, Load, Creative, Editor };

struct Wishes {
	Signal<std::string>           chat_submitted;        // as typed, never blank
	Signal<std::string>           warp_requested;        // id of a warp point
	Signal<Setting>               setting_picked;
	Signal<std::string>           land_changed_hands;    // id of a plot, bought or sold
	Signal<std::string>           blueprint_picked;
	Signal<int>                   block_picked;          // number of a kind of block
	Signal<std::string>           steal_busted;          // why one goes to jail
	Signal<std::string, GearSlot> upgrade_requested;     // item, where it is worn; None: in the bag
	Signal<>                      roulette_spin_requested, shot_requested, mount_requested;
	Signal<std::string>           job_taken;             // its id: a moment to remember
	Signal<>                      tower_start_requested, tower_leave_requested;
	Signal<std::string>           guild_create_requested;  // its name
	Signal<>                      guild_leave_requested;
	Signal<std::string>           guild_notice_requested;  // as typed
	Signal<std::string>           guild_removal_requested; // whom, by name
	Signal<int64_t>               guild_invite_requested, party_invite_requested, party_leave_requested;  // whom, by the number of the peer
	Signal<int64_t, std::string, int64_t> gift_requested;  // to whom, item, how many
	Signal<int64_t>               duel_requested;          // with whom; 0: whoever is near
	Signal<>                      ping_requested;
	Signal<int>                   emote_requested;         // as Social::EMOTES
	Signal<>                      stamp_requested;         // on the card of days
	Signal<std::string>           note_written;            // for the board, as typed
};
