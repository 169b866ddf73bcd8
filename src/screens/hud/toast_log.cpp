#include "screens/hud/toast_log.h"

#include "core/text.h"
#include "screens/widgets/text_fit.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>
#include <initializer_list>

namespace ToastLog {
namespace {

struct Keywords {
	const char* icon;
	std::initializer_list<const char*> words;
};
const Keywords KEYWORDS[] = {  // the first that occurs decides
	{"star",       {"레벨", "경험치", "EXP", "칭호"}},
	{"buff_gold",  {"골드", "돈", "팔았", "샀"}},
	{"quest",      {"퀘스트", "의뢰", "부탁", "완료"}},
	{"skill",      {"스킬", "배웠"}},
	{"magic",      {"마법", "연성"}},
	{"potion",     {"물약", "회복", "체력"}},
	{"seed",       {"수확", "거뒀", "심었", "씨앗", "밭"}},
	{"fish",       {"낚", "물고기", "월척"}},
	{"food",       {"요리", "먹었", "배부", "허기"}},
	{"armor",      {"장착", "방어구", "갑옷"}},
	{"shield",     {"방패"}},
	{"weapon",     {"무기", "피해", "처치", "쓰러"}},
	{"material",   {"강화", "제작", "재료", "캤", "채집", "광석"}},
	{"warp",       {"도착", "순간이동", "이동"}},
	{"map",        {"지도"}},
	{"save",       {"저장", "불러"}},
	{"party",      {"파티", "친구"}},
	{"guild",      {"길드"}},
	{"pet",        {"애완", "펫"}},
	{"home",       {"집", "건물", "땅"}},
	{"bag",        {"가방"}},
	{"codex",      {"도감"}},
	{"duel",       {"결투"}},
	{"heart",      {"호감"}},
	{"buff_speed", {"빠르"}},
	{"buff_atk",   {"공격력"}},
	{"buff_def",   {"방어력"}},
	{"buff_bad",   {"독", "저주"}},
	{"buff_regen", {"재생"}},
	{"chat",       {"귓속말", "말했"}},
};

}  // namespace

Lines trim(const Lines& lines, double now) {
	Lines out;
	std::copy_if(lines.begin(), lines.end(), std::back_inserter(out), [&](const Toast& line) { return now - line.at < LIFE_SEC; });
	if (out.size() > MAX_LINES) out.erase(out.begin(), out.end() - MAX_LINES);
	return out;
}

Lines push_line(const Lines& lines, std::string_view text, double now, const std::string& icon) {
	std::string words = ::trim(text);
	if (words.empty()) return trim(lines, now);
	Lines out = lines;
	std::erase_if(out, [&](const Toast& line) { return line.text == words; });
	out.push_back({words, now, icon});
	return trim(out, now);
}

double alpha(const Lines& lines, double now) {
	if (lines.empty()) return 0;
	double newest = std::max_element(lines.begin(), lines.end(), [](const Toast& a, const Toast& b) { return a.at < b.at; })->at;
	return clamp((LIFE_SEC - (now - newest)) / FADE_SEC, 0, 1);
}

std::string guess_icon(std::string_view text, const Names& items) {
	size_t      longest = 1;  // a name with only one letter could mean anything
	std::string best;
	for (auto& [name, id] : items)
		if (length(name) > longest && contains(text, name)) {
			longest = length(name);
			best    = id;
		}
	if (!best.empty()) return best;
	for (auto& row : KEYWORDS)
		for (auto word : row.words)
			if (contains(text, word)) return row.icon;
	return "";
}

}  // namespace ToastLog

namespace {
constexpr int ICON = 16, TEXT = 17, BESIDE_ICON = 6;  // px
}

ToastStack::Line::Line(Element* parent)
	: Row(parent, BESIDE_ICON), picture(add<Image>(nullptr, Vec2{ICON, ICON})), words(add<Label>("", UiStyle::text(TEXT))) {
	picture.smooth = false;
	picture.fit    = Align::Centre;
}

ToastStack::ToastStack(Element* parent, const GameData& data, Icons& icons) : Column(parent, 4), _data(data), _icons(icons) {
	tint    = {1, 0.95, 0.7};
	visible = false;
}

void ToastStack::toast(const std::string& text, double now, const std::string& icon) {
	if (_names.empty())
		for (auto& item : _data.items)
			if (length(item.name) >= 2) _names[item.name] = item.id;
	_lines = ToastLog::push_line(_lines, text, now, icon.empty() ? ToastLog::guess_icon(text, _names) : icon);
}

Icons::Picture ToastStack::picture_of(const std::string& icon) {
	const Item* item = _data.items.find(icon);
	return item ? _icons.item_icon(icon, *item, ICON) : _icons.glyph(icon, ICON);
}

void ToastStack::draw(double now, double width, double tall) {
	auto   lines = ToastLog::trim(_lines, now);
	double room  = std::max(80.0, width - ICON - BESIDE_ICON);
	while (_rows.size() > lines.size()) {
		_rows.back()->remove();
		_rows.pop_back();
	}
	while (_rows.size() < lines.size()) _rows.push_back(&add<Line>());
	for (size_t i = 0; i < lines.size(); i++) {
		Line&       row = *_rows[i];
		std::string now_shown = fill("%s|%s|%d", lines[i].text, lines[i].icon, room);
		if (row.shown == now_shown) continue;
		row.shown           = now_shown;
		row.words.text      = TextFit::wrap_text(lines[i].text, room, TEXT);
		row.picture.picture = picture_of(lines[i].icon);
		row.picture.visible = row.picture.picture != nullptr;
	}
	for (size_t i = _rows.size(); i-- > 0;) {
		tall -= _rows[i]->min_height(width) + gap;
		_rows[i]->visible = tall >= 0 || i + 1 == _rows.size();
	}
	visible = !lines.empty();
	opacity = ToastLog::alpha(lines, now);
}
