#include "screens/editor/editor.h"

#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/ui/tree.h"
#include "engine/ui/ui.h"
#include "rules/settings/platform.h"
#include "screens/editor/entry_fields.h"
#include "screens/editor/entry_list.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>

namespace {

constexpr Kind KINDS_SHOWN[] = {Kind::Items, Kind::Monsters, Kind::Zones, Kind::Dungeons, Kind::Npcs, Kind::Quests,
                                Kind::Skills, Kind::Jobs, Kind::Recipes, Kind::Wanderers, Kind::Guide, Kind::Achievements};

constexpr Vec2   WIDE{1150, 600};                     // px; on a smaller screen only one column is shown at a time
constexpr double MARGIN = 18, MARGIN_SMALL = 8;       // px
constexpr double KINDS_WIDTH = 150, LIST_WIDTH = 280;
constexpr double MESSAGE = 76;                        // px at most; longer ones are scrolled
constexpr double STAYS = 2;                           // s that EntryForm::SAVED is shown

constexpr const char* HELP_TEXT = "고치고 [저장하기]를 누르면 게임에 바로 반영돼요. [되돌리기]를 누르면 원래대로. (몬스터 생김새는 다시 나타날 때 바뀌어요)";

enum Act : size_t { Save, Revert, Create, Copy, Remove, Close };
constexpr struct {
	const char* text;
	bool        needs_form;  // true: on a small screen this button is shown only together with the form
} BUTTONS[] = {{"저장하기", true}, {"되돌리기(이 항목)", true}, {"새로 만들기", false}, {"복사해서 새로 만들기", true}, {"지우기", true}, {"창 닫기", false}};

// A style in which every button is large enough for a finger.
std::shared_ptr<const Theme> finger_theme() {
	auto theme = std::make_shared<Theme>();
	for (BoxStyle* box : {&theme->button.normal, &theme->button.hover, &theme->button.pressed, &theme->button.disabled, &theme->button.focus}) box->margin = {16, 8};
	return theme;
}

}  // namespace

Editor::Editor(Ui& ui, Frame& frame, GameData& data, Platform& platform)
    : _ui(ui), _frame(frame), _data(data), _platform(platform), _form(data), _layer(&ui.layer(Layers::EDITOR)) {
	_layer->visible       = false;
	_layer->frees_pointer = true;
	_layer->covers_hud    = true;
	_layer->pointer       = Pointer::Takes;
	ui.input.listen(*this, [this](const Event& event) { return hear(event); }, RANK);
	ui.resized.connect(*this, [this](Vec2) {
		if (is_open()) build();
	});
	data.data_changed.connect(*this, [this](const std::string& kind) {
		if (is_open() && (kind == kind_key(_form.kind) || kind == "all")) _list->fill();
	});
	frame.every(*this, 0.1, [this] {
		if (!is_open()) return;
		_list->look();
		if (_form.lost()) say({EntryForm::Answer::Bad, EntryForm::LOST});
	});
}

Editor::~Editor() {
	if (is_open()) uncover();
	_layer->remove();
}

void Editor::open() {
	if (is_open()) return;
	_layer->visible = true;
	_form.turn_to(_form.kind);
	_page = Kinds;
	build();
	_platform.release_mouse();
	focus_first();
	toggled(true);
}

void Editor::close() {
	if (!is_open()) return;
	uncover();
	_layer->visible = false;
	_layer->clear();
	_platform.capture_mouse();
	toggled(false);
}

// ---- building

void Editor::build() {
	Rect safe = UiStyle::safe_area(_ui);
	_wide     = safe.size.x >= WIDE.x && safe.size.y >= WIDE.y;
	_layer->clear();
	_layer->own_theme = _platform.mobile ? finger_theme() : nullptr;
	_layer->add<Fill>(Colour{0.02, 0.03, 0.05, 0.92}).place = Place::whole();

	double margin = _wide ? MARGIN : MARGIN_SMALL;
	auto&  column = _layer->add<Column>(_wide ? 8 : 6);
	column.place  = Place::at(Rect{safe.at + margin, safe.size - 2 * margin});

	auto&     head  = column.add<Row>(8);
	TextStyle title = UiStyle::text(_wide ? Tok::HEAD : Tok::BODY, Tok::ACCENT);
	title.clip      = true;
	title.upright   = Align::Centre;
	_back           = &head.add<Button>("← 뒤로", [this] { go_to(Page(_page - 1)); });
	std::string words = " 만들기 창 — 여기서 고치면 게임이 바뀐다";
	if (_wide) words += _platform.hint("   (F1 또는 Esc로 닫기)", "   (오른쪽 위 X로 닫기)", "   (Ⓑ로 닫기)");
	head.add<Label>(words, title).grow = true;
	UiStyle::close_button(head, [this] { leave([this] { close(); }); });

	auto& room = column.add<Row>(12);
	room.grow  = true;
	build_columns(room);
	build_foot(column);
	show_form();
	go_to(_page);
}

void Editor::build_columns(Element& room) {
	auto heading = [](Element& column, const char* text) -> Label& { return column.add<Label>(text, UiStyle::text(Tok::BODY, Tok::INK_TITLE, Align::Start, true)); };

	auto& kinds    = room.add<Column>(6);
	kinds.min_size = Vec2{KINDS_WIDTH, 0};
	heading(kinds, "무엇을 고칠까?");
	auto& choices  = kinds.add<Scroll>(4);
	choices.grow   = true;
	Element* list  = &choices;
	if (!_wide) list = &choices.add<Grid>(3, Vec2{6, 6});
	_kinds.clear();
	for (Kind kind : KINDS_SHOWN) {
		_kinds.push_back(&list->add<Button>(EntryForm::kind_label(_data, kind), [this, kind] { leave([this, kind] { turn_to(kind); }); }));
		_kinds.back()->grow = !_wide;
	}

	_list           = &room.add<EntryList>(_data, _form);
	_list->min_size = Vec2{LIST_WIDTH, 0};
	_list->picked.connect([this](std::string id) { leave([this, id] { show(id); }); });

	auto& form     = room.add<Column>(6);
	_title         = &heading(form, "");
	_fields        = &form.add<Scroll>(6);
	_fields->grow  = true;

	_pages[Kinds] = &kinds, _pages[Entries] = _list, _pages[Form] = &form;
	for (Element* page : _pages) page->grow = !_wide || page == &form;
}

void Editor::build_foot(Element& column) {
	_told          = &column.add<Scroll>(0);
	_told->visible = false;
	_message       = &_told->add<Label>("", UiStyle::text(Tok::BODY, Tok::GOOD, Align::Start, true));

	auto& row = column.add<Grid>(_ui.size().x >= 720 ? int(std::size(BUTTONS)) : 3, Vec2{6, 6});
	_buttons.clear();
	for (size_t i = 0; i < std::size(BUTTONS); i++) {
		std::string text = BUTTONS[i].text;
		if (i == Close) text += _platform.hint("(F1)", "", "");
		_buttons.push_back(&row.add<Button>(text, [this, i] { act(i); }));
	}
	_help = &column.add<Label>(_ui.input.pads.empty() ? HELP_TEXT : std::string(HELP_TEXT) + " 게임패드는 LB · RB로 칸을 건너가요.", UiStyle::text(Tok::SUB, Tok::INK_SUB, Align::Start, true));
}

void Editor::go_to(Page page) {
	_page = page;
	for (int i = 0; i < PAGES; i++) _pages[i]->visible = _wide || i == page;
	for (size_t i = 0; i < _buttons.size(); i++) _buttons[i]->visible = _wide || page == Form || (!BUTTONS[i].needs_form && page == Entries);
	_back->visible = !_wide && page > Kinds;
	_help->visible = _wide || page == Kinds;
	if (!_wide) focus_first();
}

// Text fields don't get the focus by themselves: on a phone that would open the keyboard.
void Editor::focus_first() {
	Element* now = _page == Entries ? _list->current() : _buttons[Save];
	if (_wide || _page == Kinds)
		for (size_t i = 0; i < _kinds.size(); i++)
			if (KINDS_SHOWN[i] == _form.kind) now = _kinds[i];
	if (!now) now = first_button(*_pages[_page]);
	if (now) now->take_focus();
}

void Editor::hop(int by) {
	std::vector<std::pair<Element*, Element*>> stops;  // an area, and what has the focus there first
	for (int i = 0; i < PAGES; i++) {
		Element* first = i == Entries ? _list->current() : nullptr;
		if (!first) first = first_button(i == Form ? *_fields : *_pages[i]);
		if (_pages[i]->visible && first) stops.emplace_back(_pages[i], first);
	}
	if (_buttons[Close]->visible) stops.emplace_back(_buttons[Close]->parent(), first_button(*_buttons[Close]->parent()));

	auto now = std::find_if(stops.begin(), stops.end(), [&](auto& stop) { return is_inside(_ui.focused(), *stop.first); }) - stops.begin();
	auto all = std::ssize(stops);
	Element* next = stops[size_t((now + by + all) % all)].second;
	next->take_focus();
	for (Element* up = next->parent(); up; up = up->parent())
		if (auto* scroll = dynamic_cast<Scroll*>(up)) scroll->show(*next);
}

// ---- what one does

void Editor::turn_to(Kind kind) {
	_form.turn_to(kind);
	_list->forget_search();
	_list->fill();
	show_form();
	_wide ? focus_first() : go_to(Entries);
}

void Editor::show(const std::string& id) {
	_form.show(id);
	_list->mark();
	show_form();
	if (!_wide) go_to(Form);
	else if (Element* row = _list->current()) row->take_focus();
}

void Editor::show_form() {
	_fields->clear();
	_fields->to_top();
	say({});
	for (size_t i = 0; i < _kinds.size(); i++) {
		ButtonStyle style = _kinds[i]->theme().button;
		if (KINDS_SHOWN[i] == _form.kind) style.normal.fill = style.pressed.fill, style.text = style.text_pressed;
		_kinds[i]->style = style;
	}
	if (_form.id.empty()) {
		_title->text = "아직 아무것도 없어요. [새로 만들기]를 눌러 보자!";
		return;
	}
	_title->text = fill("%s — %s", EntryForm::kind_label(_data, _form.kind), EntryForm::title_of(_form.id, _form.record));
	if (_form.unsaved) _fields->add<Label>("새 항목이에요. [저장하기]를 눌러야 진짜로 생겨요!", UiStyle::text(Tok::BODY, Tok::ACCENT, Align::Start, true));
	add_fields(*_fields, _form, _form.fields, [this]() -> Json& { return _form.record; });
}

void Editor::say(const EntryForm::Answer& answer) {
	constexpr Colour TONES[] = {Tok::GOOD, Tok::WARN, Tok::ACCENT};  // as in Answer::Tone
	_message->style = UiStyle::text(Tok::BODY, TONES[answer.tone], Align::Start, true);
	_message->text  = answer.text;
	_told->visible  = !answer.text.empty();
	_told->min_size = Vec2{0, std::min(MESSAGE, _message->min_height(_ui.size().x - 2 * MARGIN))};
	_told->to_top();
	if (answer.text != EntryForm::SAVED) return;
	_frame.after_real(*this, STAYS, [this] {
		if (is_open() && *_message->text == EntryForm::SAVED) say({});
	});
}

void Editor::save() {
	const bool fresh  = _form.unsaved;
	const auto answer = _form.save();
	if (fresh && !_form.unsaved) show_form();  // it is no new one any more, and may have got another id
	say(answer);
	_list->mark();
}

void Editor::act(size_t button) {
	auto answer_with_form = [this](EntryForm::Answer (EntryForm::*does)()) {
		EntryForm::Answer answer = (_form.*does)();
		_list->mark();
		show_form();
		say(answer);
	};
	switch (button) {
	case Save:
		if (!_form.renamed()) return save();
		return ask(fill("이름표를 바꾸면 [%s]는 게임에서 사라져요.\n그래도 저장할까요?", _form.id), [this] { save(); });
	case Revert:
		if (_data.is_custom(_form.kind, _form.id)) return act(Remove);  // what was made here has no first state
		if (!_form.id.empty()) ask("이 항목을 처음 모습으로 되돌릴까요?\n고친 건 사라져요.", [=] { answer_with_form(&EntryForm::revert); });
		return;
	case Create:
		return leave([this] {
			_form.create();
			_list->mark();
			show_form();
			if (!_wide) go_to(Form);
		});
	case Copy: return answer_with_form(&EntryForm::copy);
	case Remove:
		if (_form.id.empty()) return;
		return ask(fill("[%s]를 정말 지울까요?\n지우면 게임에서 사라져요.", _form.id), [=, this] {
			answer_with_form(&EntryForm::remove);
			if (!_wide) go_to(Entries);
		});
	case Close: return leave([this] { close(); });
	}
}

void Editor::ask(const std::string& question, std::function<void()> yes) {
	Layer& layer  = _ui.layer(Layers::EDITOR);  // above ours: it comes later
	layer.pointer = Pointer::Takes;
	layer.add<Fill>(Colour{0, 0, 0, 0.55}).place = Place::whole();
	auto& panel   = layer.add<Panel>();
	panel.place   = Place::middle({std::min(420.0, _ui.size().x - 24), 0});
	auto& column  = panel.add<Column>(12);
	column.add<Label>(question, UiStyle::text(Tok::BODY, Tok::INK_BODY, Align::Centre, true));
	auto& row     = column.add<Row>(12);
	auto  done    = [this] { uncover(), focus_first(); };
	row.add<Button>("예", [=] { done(); yes(); }).grow = true;
	auto& no      = row.add<Button>("아니오", done);
	no.grow       = true;
	no.take_focus();
}

void Editor::leave(std::function<void()> then) {
	if (_ui.is_typing()) _ui.focus(nullptr);  // a number counts when its field is left
	if (!_form.changed()) return then();
	go_to(Form);  // on a small screen one may be back in the list, where nothing can be saved
	ask("아직 저장하지 않은 게 있어요.\n저장하지 않고 버릴까요?", std::move(then));
}

// A question, or an open list of choices.
Layer* Editor::above() const {
	Layer* top = nullptr;
	for (auto& layer : _ui.layers())
		if (layer->order == Layers::EDITOR) top = layer.get();
	return top == _layer ? nullptr : top;
}

void Editor::uncover() {
	while (Layer* layer = above()) layer->remove();
}

bool Editor::hear(const Event& event) {
	if (!is_open()) return false;
	if (event.kind == Event::PadDown && !above() && (event.pad_button == PadButton::LB || event.pad_button == PadButton::RB))
		return hop(event.pad_button == PadButton::LB ? -1 : 1), true;
	const bool back = event.kind == Event::BackAsked || (event.kind == Event::PadDown && event.pad_button == PadButton::B);
	if (!back && !event.tapped(Key::F1) && !event.tapped(Key::Escape)) return false;
	if (above()) {
		uncover();
		focus_first();
	} else if (back && !_wide && _page > Kinds) {
		go_to(Page(_page - 1));
	} else {
		leave([this] { close(); });
	}
	return true;
}
