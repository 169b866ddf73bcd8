#include "screens/title/tutorial_view.h"

#include "core/text.h"
#include "rules/settings/platform.h"
#include "rules/settings/screen_layout.h"
#include "screens/widgets/ui_style.h"

namespace {

BoxStyle frame(bool light_gfx) {
	BoxStyle box = UiStyle::panel_frame(light_gfx);
	box.margin   = {Tok::GAP_L, Tok::GAP_M};
	return box;
}

}  // namespace

TutorialView::TutorialView(Ui& ui, Platform& platform) : _ui(ui), _platform(platform), _layer(&ui.layer(Layers::TUTORIAL)) {
	_panel          = &_layer->add<Panel>(frame(platform.light_gfx));
	_panel->pointer = Pointer::Takes;
	_panel->visible = false;
	_panel->frees_pointer = _panel->covers_hud = true;
	_page           = &_panel->add<Scroll>(10);

	_dialog          = &_layer->add<Panel>(frame(platform.light_gfx));
	_dialog->visible = false;
	_dialog->group   = "blocking_ui";
	_dialog->pointer = Pointer::Ignores;  // a tap on it leads on like any other
	_line            = &_dialog->add<Label>("", UiStyle::text(22, Tok::INK_BODY, Align::Start, true));

	place();
	ui.resized.connect(*this, [this](Vec2) { place(); });
	ui.input.listen(*this, [this](const Event& event) { return hear(event); }, Layers::TUTORIAL);
}

TutorialView::~TutorialView() { _layer->remove(); }

void TutorialView::place() {
	const Rect safe = UiStyle::safe_area(_ui);
	Rect       room = ScreenLayout::tutorial_rect(safe.size), line = ScreenLayout::dialog_rect(safe.size);
	room.at += safe.at;
	line.at += safe.at;
	if (_name) _name->min_size = Vec2{std::min(400.0, room.size.x - 40), 44};
	double spare = std::max(0.0, std::floor(room.size.y - 2 * Tok::GAP_M - _page->full_height(room.size.x - 2 * Tok::GAP_L)));
	double above = _name && _platform.mobile ? 12 + safe.top() - room.top() : std::floor(spare / 2);  // a phone's keyboard covers the lower half
	_panel->place  = Place::at({room.left(), room.top() + above, room.size.x, room.size.y - spare});
	_dialog->place = Place::at(line);
}

void TutorialView::open_page(std::string_view title) {
	_name = nullptr;
	_page->clear();
	_page->add<Label>(std::string(title), UiStyle::text(26, Tok::INK_TITLE, Align::Start, true));
	_panel->visible = true;
	_page->to_top();
}

void TutorialView::show_name_step(std::string_view suggestion) {
	_controls = false;
	open_page("모라칸 RPG에 오신 걸 환영합니다");
	_page->add<Label>("쓸 이름을 정하게. 이미 있는 이름은 못 쓰네.", UiStyle::text(18, Tok::INK_BODY, Align::Start, true));
	// Blanks don't count as letters. The field takes more than 12, so that a player who writes too many can be told.
	_name             = &_page->add<Field>("닉네임 (1~12글자)", 24);
	_name->style.size = Tok::HEAD;
	_name->fit        = Align::Start;
	_name->text       = std::string(suggestion);
	_name->entered.connect(*this, [this] { confirm_name(); });
	_name->edited.connect(*this, [this] { _error->text = ""; });
	_error = &_page->add<Label>("", UiStyle::text(16, Tok::WARN, Align::Start, true));
	_page->add<Button>(_platform.hint("이 이름으로 시작 (Enter)", "이 이름으로 시작", "이 이름으로 시작 (Ⓐ)"), [this] { confirm_name(); }, UiStyle::button(20, {0, 52}));
	place();
	_platform.release_mouse();
	_name->take_focus();
	_name->select_all();
}

void TutorialView::confirm_name() { name_confirmed.emit(_name ? _name->typed() : ""); }

void TutorialView::show_name_error(std::string_view reason, std::string_view suggestion) {
	if (!_name) return;
	_error->text = std::string(reason) + (suggestion.empty() ? "" : fill("   (예: %s)", suggestion));
	if (trim(_name->typed()).empty()) _name->text = std::string(suggestion);  // a gamepad can't write
	place();
	_name->take_focus();
	_name->select_all();
}

void TutorialView::show_controls(const std::vector<std::string>& lines) {
	_controls = true;
	open_page("조작법");
	for (auto& line : lines) _page->add<Label>("  " + line, UiStyle::text(20, Tok::INK_BODY, Align::Start, true));
	_page->add<Button>(_platform.hint("알겠네 (Enter)", "알겠네", "알겠네 (Ⓐ)"), [this] { controls_done.emit(); }, UiStyle::button(20, {0, 52})).take_focus();
	place();
}

void TutorialView::hide_panel() {
	_panel->visible = false;
	_controls       = false;
}

void TutorialView::show_line(std::string_view text) {
	_line->text      = fill("이장: %s\n            %s", text, _platform.hint("[Enter]", "▶ 화면을 누르면 다음", "[Ⓐ]"));
	_dialog->visible = true;
	_waiting         = true;
}

void TutorialView::hide_dialog() {
	_dialog->visible = false;
	_waiting         = false;
}

// What buttons and fields left over. A gamepad's A is its Enter.
bool TutorialView::hear(const Event& event) {
	bool enter = event.enter() || (event.kind == Event::PadDown && event.pad_button == PadButton::A);
	bool tap   = _platform.mobile && (event.pressed(MouseButton::Left) || (event.kind == Event::PointerDown && event.by_finger()));
	if (!enter && !tap) return false;
	if (_waiting && !_dialog->visible) return false;
	if (_waiting) line_requested.emit();
	else if (!enter || !is_showing()) return false;
	else if (_controls) controls_done.emit();
	else confirm_name();
	return true;
}
