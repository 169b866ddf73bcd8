#include "screens/overlays/skill_banner.h"

SkillBanner::SkillBanner(Ui&, Frame&, const Platform&) {}

void SkillBanner::play(const std::string&, const std::string&, std::optional<Colour>, std::string_view, int) {}
void SkillBanner::play_ultimate(const std::string&, const std::string&, std::optional<Colour>) {}
void SkillBanner::set_sub(const std::string&) {}
bool SkillBanner::is_playing() const { return false; }
