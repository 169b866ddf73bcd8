#include "screens/editor/entry_list.h"

#include "core/text.h"
#include "engine/ui/ui.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>

namespace {

constexpr const char *MADE_HERE = "★ ", *CHANGED = "● ", *DELETED = "× ";

ButtonStyle row_style(bool current) {
	ButtonStyle style = UiStyle::button();
	style.align = Align::Start;
	style.clip  = true;
	if (current) style.normal = style.pressed, style.text = style.text_pressed;
	return style;
}

}  // namespace

EntryList::EntryList(Element* parent, const GameData& data, const EntryForm& form) : Column(parent, 6), _data(data), _form(form) {
	_search           = &add<Field>("찾기 (이름을 쳐 보자)");
	_search->min_size = Vec2{0, ui().input.touch_mode ? Tok::TOUCH_MIN : 30};
	_scroll           = &add<Scroll>(2);
	_scroll->grow     = true;
	fill();
}

void EntryList::fill() {
	const double offset = _scroll->offset();
	_scroll->clear();
	_lines.clear();
	_marked = SIZE_MAX;
	_none   = &_scroll->add<Label>("(찾는 게 없네)", UiStyle::text(Tok::BODY, Tok::INK_SUB));

	const ButtonStyle plain = row_style(false);
	for (const auto& [id, record] : _data.get_all(_form.kind)) _lines.push_back({nullptr, id, EntryForm::title_of(id, record)});
	for (const std::string& id : _data.deleted(_form.kind))
		_lines.push_back({nullptr, id, EntryForm::title_of(id, _data.get_original(_form.kind, id))});
	std::sort(_lines.begin(), _lines.end(), [](auto& a, auto& b) { return a.id < b.id; });
	auto mark_of = [this](const std::string& id) {
		if (!_data.get_all(_form.kind).has(id)) return DELETED;
		if (_data.is_custom(_form.kind, id)) return MADE_HERE;
		return _data.is_modified(_form.kind, id) ? CHANGED : "";
	};
	for (Line& line : _lines) {
		std::string mark = mark_of(line.id);
		line.button          = &_scroll->add<Button>(mark + line.words, [this, id = line.id] { picked(std::string(id)); }, plain);
		line.button->tooltip = line.id;
		line.words           = lower(line.id + " " + line.words);
	}
	sift();
	mark();
	_scroll->scroll_to(offset);
}

void EntryList::mark() {
	if (_marked < _lines.size()) _lines[_marked].button->style = row_style(false);
	_marked = size_t(std::find_if(_lines.begin(), _lines.end(), [&](auto& line) { return line.id == _form.id; }) - _lines.begin());
	if (_marked < _lines.size()) _lines[_marked].button->style = row_style(true);
}

Element* EntryList::current() const { return _marked < _lines.size() ? _lines[_marked].button : nullptr; }

void EntryList::look() {
	if (_search->typed() == _searched) return;
	_searched = _search->typed();
	sift();
	_scroll->to_top();
}

void EntryList::forget_search() {
	_search->text = "";
	_searched     = "";
	_scroll->to_top();
}

void EntryList::sift() {
	const std::string wanted = lower(trim(_searched));
	bool any = false;
	for (Line& line : _lines) any |= line.button->visible = contains(line.words, wanted);
	_none->visible = !any;
}
