// The photos, one at a time and the newest first, each with a remark about it.
#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/frame/worker.h"
#include "engine/ui/widgets.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/settings/platform.h"
#include "screens/menu/album.h"
#include "screens/menu/rows.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

#include <mutex>

namespace {

// Opens the files of photos without keeping a frame waiting.
class PhotoFrame : public Image {
public:
	PhotoFrame(Element* parent, const Desk& desk) : Image(parent, nullptr), _album(desk.game.folders) {
		desk.frame.every(*this, 1e-6, [this] { tick(); });
	}

	void show(const std::string& name) {
		if (name == _name) return;
		_name   = name;
		_opened = std::make_shared<Opened>();
		_worker = std::make_unique<Worker>([album = _album, name, opened = _opened] {
			auto            photo = album.load(name);
			std::lock_guard lock(opened->mutex);
			opened->photo = photo;
			return false;
		});
	}

private:
	struct Opened {
		std::mutex               mutex;
		std::shared_ptr<Texture> photo;
	};
	Album                   _album;
	std::string             _name;
	std::shared_ptr<Opened> _opened;
	std::unique_ptr<Worker> _worker;  // must be the last member: its thread has to end before the things to which it writes

	void tick() {
		if (!_worker) return;
		_worker->tick();
		std::lock_guard lock(_opened->mutex);
		picture = _opened->photo;
	}
};

struct Pages {
	std::vector<std::string> names;  // the oldest first
	Handle<PhotoFrame>       frame;
};

Rows::List rows_of(const Desk& desk, Pages& pages) {
	size_t     count = pages.names.size();
	Rows::List rows{{.text = desk.game.platform.hint("[찰칵 찍기]  (F12 — 창이 닫히고 바로 찍힌다)", "[찰칵 찍기]  (창이 닫히고 바로 찍힌다)"), .press = [&desk] { desk.wishes.shot_requested(); }},
	                Rows::note(fill("찍은 사진 %d / %d장. 꽉 차면 오래된 것부터 지워진다.", count, Album::MOST))};
	if (pages.frame) pages.frame->visible = count > 0;
	if (count == 0) {
		rows.push_back(Rows::note("아직 사진이 없어. [찰칵 찍기]를 눌러 보자!"));
		return rows;
	}
	size_t&            at   = desk.memory.photo;
	at                      = std::min(at, count - 1);
	const std::string& name = pages.names[count - 1 - at];
	if (pages.frame) pages.frame->show(name);
	const Vec3& here = desk.surroundings.at;
	std::vector<Page::Row> shown{
		{.text = "◀ 앞 사진", .press = [&at] { at++; }, .beside = {
			{.text = "뒤 사진 ▶", .press = [&at] { at -= std::min<size_t>(at, 1); }},
			{.text = "이 사진 지우기", .press = [&desk, name] {
				desk.windows.confirm("이 사진을 정말 지울까?", "사진 지우기", [&desk, name] {
					desk.toast(Album(desk.game.folders).erase(name) ? "사진을 지웠다." : "사진을 못 지웠어...");
					desk.windows.open(album_window(desk));
				});
			}}}},
		Rows::heading(fill("%d / %d장   ·   %s", at + 1, count, Album::caption(name, place_name(desk, here.x, here.z)))),
	};
	rows.insert(rows.begin(), shown.begin(), shown.end());
	return rows;
}

}  // namespace

Page album_window(const Desk& desk) {
	auto pages   = std::make_shared<Pages>();
	pages->names = Album(desk.game.folders).names();
	return {
		.title = "사진첩",
		.snug  = pages->names.empty(),
		.build = [&desk, pages](Element& room) {
			pages->frame   = room.add<PhotoFrame>(desk);
			Element& list  = *room.parent();
			list.on_resize = [pages, &list] {
				constexpr double LOWEST = 140, ROWS = 96;  // px
				if (pages->frame) pages->frame->min_size = Vec2{0, std::max(LOWEST, list.size().y - ROWS)};
			};
		},
		.rows = [&desk, pages](const Page::Asked&) { return rows_of(desk, *pages); },
	};
}
