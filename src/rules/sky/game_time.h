// The game's calendar. One number of seconds, which is saved with the character, tells the day, month, market day and
// eclipse. A game day lasts ten minutes, a month has thirty days, and there are no years.
#pragma once
#include <string>

namespace GameTime {

inline constexpr double DAY_SECONDS = 600.0;
inline constexpr int    MONTH_DAYS  = 30;
inline constexpr int    MARKET_DAY  = 7;
inline constexpr int    ECLIPSE_DAY = 15;

void advance(double& clock, double seconds);  // never backwards

int    total_days(double clock);
int    day_of_month(double clock);  // 1..30
int    month(double clock);         // 1, 2, …
double day_progress(double clock);  // 0 to 1; Daylight turns it into an hour

bool is_market_day(double clock);
bool is_eclipse_day(double clock);  // the eclipse itself also needs night: Daylight::is_night

int seconds_to_day(double clock, int day_of_month);  // until that day begins; on that day, until it ends
int seconds_to_market(double clock);
int seconds_to_eclipse(double clock);

std::string date_text(double clock);
std::string market_text(double clock);
std::string eclipse_text(double clock, bool night = false);

}  // namespace GameTime
