// For villagers who offer more than one thing: asks which one the player wants.
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"
#include "sound/sfx.h"

namespace {

constexpr struct { std::string_view service, label; } LABELS[] = {
	{"quest", "퀘스트 받기"}, {"shop", "물건 사고팔기"}, {"smith", "대장간 (쇠붙이 만들기)"}, {"tanner", "가죽 공방"}, {"alchemist", "약 만들기"}, {"job", "전직하기"},
	{"realty", "땅 사고팔기"}, {"board", "게시판 보기"}, {"steal", "(등 뒤에서) 소매치기 — 도적 조건"}, {"tower", "타워 도전 (입장권 필요)"},
};

}  // namespace

std::string service_label(std::string_view service) {
	for (auto& row : LABELS)
		if (row.service == service) return std::string(row.label);
	return std::string(service);
}

Page services_window(const Desk& desk, const std::string& who, const std::vector<std::string>& services, std::function<void(const std::string&)> pick) {
	return {.title = fill("%s에게 무엇을 부탁할까?", who), .rows = [&desk, services, pick](const Page::Asked&) {
		Rows::List rows;
		for (auto& service : services) rows.push_back({.text = service_label(service), .press = [&desk, pick, service] { desk.windows.close(); pick(service); }});
		return rows;
	}};
}

void show_outcome(const Desk& desk, const Tried& tried) {
	if (tried.toast.empty()) return;
	desk.sfx.play(tried.well ? "coin" : "hit");
	desk.toast(tried.toast);
}
