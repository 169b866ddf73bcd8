#include "rules/sky/game_time.h"

#include <algorithm>
#include <cmath>

#include "core/text.h"

void GameTime::advance(double& clock, double seconds) { clock += std::max(0.0, seconds); }

int    GameTime::total_days(double clock) { return int(clock / DAY_SECONDS); }
int    GameTime::day_of_month(double clock) { return total_days(clock) % MONTH_DAYS + 1; }
int    GameTime::month(double clock) { return total_days(clock) / MONTH_DAYS + 1; }
double GameTime::day_progress(double clock) { return std::fmod(clock, DAY_SECONDS) / DAY_SECONDS; }

bool GameTime::is_market_day(double clock) { return day_of_month(clock) == MARKET_DAY; }
bool GameTime::is_eclipse_day(double clock) { return day_of_month(clock) == ECLIPSE_DAY; }

int GameTime::seconds_to_day(double clock, int day_of_month) {
	int today = total_days(clock);
	int wait  = (day_of_month - 1 - today % MONTH_DAYS + MONTH_DAYS) % MONTH_DAYS;
	int until = today + (wait == 0 ? 1 : wait);
	return int(until * DAY_SECONDS - clock);
}

int GameTime::seconds_to_market(double clock) { return seconds_to_day(clock, MARKET_DAY); }
int GameTime::seconds_to_eclipse(double clock) { return seconds_to_day(clock, ECLIPSE_DAY); }

std::string GameTime::date_text(double clock) { return fill("%d월 %d일", month(clock), day_of_month(clock)); }

std::string GameTime::market_text(double clock) {
	if (is_market_day(clock)) return "오늘은 장날! 광장에 장이 섰다";
	int left = seconds_to_market(clock);
	return fill("다음 장날까지 %d분 %d초", left / 60, left % 60);
}

std::string GameTime::eclipse_text(double clock, bool night) {
	if (is_eclipse_day(clock))
		return night ? "월식! 달이 붉다 — 지금 보스전을 시작하면 월식사제 시험" : "오늘 밤은 월식! 해가 지기를 기다리자";
	int left = seconds_to_eclipse(clock);
	return fill("다음 월식까지 %d분 %d초", left / 60, left % 60);
}
