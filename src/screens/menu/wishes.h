// Signals by which windows ask the world to do something. Code that can do it connects to the signal. What only needs the
// rules, a window does itself.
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
	Signal<std::string>           steal_busted;          // the player was caught picking pockets; the text tells what they did
	Signal<std::string, GearSlot> upgrade_requested;     // the item, and the slot where it is worn; None: it is in the bag
	Signal<>                      food_requested, potion_requested;  // whatever suits best
	Signal<>                      roulette_spin_requested, shot_requested, mount_requested;
	Signal<std::string>           job_taken;             // the id of the job
	Signal<>                      tower_start_requested, tower_leave_requested;
	Signal<std::string>           guild_create_requested;  // its name
	Signal<>                      guild_leave_requested;
	Signal<std::string>           guild_notice_requested;  // as typed
	Signal<std::string>           guild_removal_requested; // the name of the member to be removed
	Signal<int64_t>               guild_invite_requested, party_invite_requested, party_leave_requested;  // the player's number in the room
	Signal<int64_t, std::string, int64_t> gift_requested;  // to whom, item, how many
	Signal<int64_t>               duel_requested;          // the player's number in the room; 0: whoever is near
	Signal<>                      ping_requested;
	Signal<int>                   emote_requested;         // as Social::EMOTES
	Signal<>                      stamp_requested;         // on the card of days
	Signal<std::string>           note_written;            // for the board, as typed
};
