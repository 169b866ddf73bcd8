// The pages behind the convenience window: advice on where to go, what to own and how to grow.
#pragma once
#include "rules/quests/advice.h"
#include "screens/menu/page.h"

struct Desk;

namespace AdvicePages {

Page status(const Desk& desk);   // what the player should do next

Page village(const Desk& desk);  // which villager offers what
Page zones(const Desk& desk);
Page quests(const Desk& desk);

Page items(const Desk& desk);    // with a search
Page item(const Desk& desk, const std::string& id);
Page making(const Desk& desk);   // what is missing for what

Page skills(const Desk& desk);
Page jobs(const Desk& desk);

// ---- what several of them say
std::string   slot_name(GearSlot slot);  // "무기"
std::string   away(const Vec3& at);      // "1.2km 북동쪽": how far from the village
Advice::Gifts gifts();                   // things that are neither sold nor found

}  // namespace AdvicePages
