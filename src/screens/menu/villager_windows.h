// The windows that open when one talks to villagers and strangers: what they offer, and the trials for jobs.
#pragma once
#include "rules/people/rescue.h"
#include "rules/quests/trial_gauge.h"
#include "screens/menu/desk.h"
#include "screens/menu/page.h"

std::string service_label(std::string_view service);  // "물건 사고팔기"
void show_outcome(const Desk& desk, const Tried& tried);  // of a trial: toast and sound

Page apple_window(const Desk& desk, int streak = 0);
Page party_window(const Desk& desk);
Page quiz_window(const Desk& desk);
Page rescue_window(const Desk& desk, const Rescue::Fallen& who, std::function<void()> save);
Page romance_window(const Desk& desk, const std::string& knight);
Page services_window(const Desk& desk, const std::string& who, const std::vector<std::string>& services, std::function<void(const std::string&)> pick);
Page steal_window(const Desk& desk, const std::string& npc, const std::string& name);
Page tower_clear_window(const Desk& desk, int floor, const std::string& won, std::function<double()> left);  // s until the next floor
Page tower_window(const Desk& desk, const Result& gate);
