#include "screens/hud/notice_line.h"

#include "core/text.h"

std::string notice_line(const NoticeFacts& facts) {
	const auto hint = [&](const char* keys, const char* touch) { return text_for(facts.by, keys, touch); };
	if (!facts.jail.empty()) return fill("감옥 — 남은 시간 %s   (계속 움직여야 줄어든다!)", facts.jail);
	if (!facts.question.empty()) return facts.question;
	if (!facts.duel.empty()) return facts.duel;
	if (!facts.danger.empty()) return facts.danger;
	if (facts.fishing == Fishing::Line::Bite) return hint("‼ 지금이야! F를 눌러 당겨!", "‼ 지금이야! [말걸기]를 눌러 당겨!");
	if (facts.fishing == Fishing::Line::Wait) return hint("찌를 보고 있다… 쑥 들어가면 F!", "찌를 보고 있다… 쑥 들어가면 [말걸기]!");
	if (!facts.block.empty())
		return fill(hint("집짓기 — [%s]  좌클릭 놓기 · 우클릭 부수기 · Tab 물건 · Z 분류 · R 돌리기 · B 끝내기",
		                 "집짓기 — [%s]  [때리기] 놓기 · [바꾸기] 다른 물건 · [더보기]▸[집짓기] 끝내기"), facts.block);
	return "";
}
