// Every window of the game, one line for each, in alphabetical order. `hud.windows.open(settings_window(hud.desk))` shows
// one. Each is made in a file of its own name. Windows that have a key or a place in the menu also have a row in
// windows.cpp.
#pragma once
#include "rules/home/realty.h"
#include "rules/travel/warp.h"
#include "screens/menu/desk.h"
#include "screens/menu/page.h"

#include <span>

enum class Key;
struct Destination;

Page album_window(const Desk& desk);
Page attendance_window(const Desk& desk);
Page bag_window(const Desk& desk);
Page board_window(const Desk& desk);
Page booth_window(const Desk& desk);
Page codex_window(const Desk& desk);
Page company_window(const Desk& desk);
Page convenience_window(const Desk& desk);
Page crafting_window(const Desk& desk, std::string_view station, const std::string& who = "");
Page gift_window(const Desk& desk, const std::string& item);  // for one item: to whom, and how many
Page creative_window(const Desk& desk);  // the owner's window: gives them any item
Page guide_window(const Desk& desk);
Page guild_window(const Desk& desk);
Page job_master_window(const Desk& desk);  // also tells that there are hidden jobs
Page job_window(const Desk& desk);
Page map_window(const Desk& desk);
Page map_window(const Desk& desk, const std::string& place);  // with this place in the middle
Page menu_hub(const Desk& desk);
Page pets_window(const Desk& desk);
Page present_window(const Desk& desk, int to);  // for one friend: what to give them
Page ranking_window(const Desk& desk);
Page realty_window(const Desk& desk);
Page roulette_window(const Desk& desk);
Page settings_window(const Desk& desk);
Page shop_window(const Desk& desk);
Page skills_window(const Desk& desk);
Page tasks_window(const Desk& desk);
Page upgrade_window(const Desk& desk);
Page warp_window(const Desk& desk);

std::string                    place_name(const HudLinks& links, double x, double z);  // "토끼굴 안"
std::vector<Warp::Destination> my_lands(const Desk& desk);
std::string                    tasks_summary(const Game& game);  // "1 / 3 끝냄"
bool is_person(const HudLinks& links, const Destination& place);  // a friend or a villager
void guide_to(const Desk& desk, const Destination& place);       // makes the arrow and the line at the top lead to this place; a place without a name ends it
void offer_land(const Desk& desk, const Realty::Plot& plot);     // asks, and sells it

inline constexpr std::string_view WHEEL_WINDOW = "하루 룰렛";  // the beginning of its title

// What a key or a tile of the hub opens.
struct WindowEntry {
	std::string_view label, icon, about;
	Key              key;  // None: only the hub
	Page (*make)(const Desk& desk);
};
std::span<const WindowEntry> window_entries();
