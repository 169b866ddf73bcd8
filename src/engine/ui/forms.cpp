#include "engine/ui/forms.h"

#include "core/text.h"
#include "engine/ui/painter.h"
#include "engine/ui/tree.h"
#include "engine/ui/ui.h"

#include <algorithm>
#include <cmath>

static constexpr size_t MANY = 24;  // a list with so many options also gets a search field

// ---- Check

Check::Check(Element* parent, std::string text, bool on) : Button(parent, std::move(text)), on(on) {
	ButtonStyle look = style;
	look.align = Align::Start;
	look.normal.margin.left += 24;  // room for the box
	style = look;
	pressed.connect([this] {
		this->on = !this->on;
		picked();
	});
}

void Check::paint(Painter& painter) {
	Button::paint(painter);
	double side = 14, top = std::floor((size().y - side) / 2);
	painter.box({12, top, side, side}, {.fill = {0, 0, 0, 0.5}, .border = style->normal.border, .border_width = 1, .radius = 3});
	if (on) painter.lines({{15, top + 7}, {18, top + 10}, {23, top + 4}}, 2, style->text_pressed);
}

// ---- NumberBox

NumberBox::NumberBox(Element* parent, double value, double low, double high, double step)
    : Row(parent, 4), _low(low), _high(high), _step(step) {
	_field = &add<Field>("", 12);
	_field->grow = true;
	add<Button>("－", [this] { pick(_value - _step); });
	add<Button>("＋", [this] { pick(_value + _step); });
	_field->entered.connect([this] { read(); });
	_field->left.connect([this] { read(); });
	set(value);
}

void NumberBox::set(double value) {
	int places   = std::max(0, int(std::ceil(-std::log10(_step) - 1e-9)));
	_value       = clamp(std::floor(value / _step + 0.5) * _step, _low, _high);
	_field->text = fill(places == 0 ? "%.0f" : places == 1 ? "%.1f" : places == 2 ? "%.2f" : "%.3f", _value);
}

void NumberBox::pick(double value) {
	double before = _value;
	set(value);
	if (_value != before) picked();
}

void NumberBox::read() { pick(read_real(_field->typed(), _value)); }

// ---- Choice

Choice::Choice(Element* parent, std::vector<std::string> options, int chosen, std::string when_empty)
    : Button(parent, std::move(when_empty)), _options(std::move(options)) {
	ButtonStyle look = style;
	look.align = Align::Start;
	look.clip  = true;
	style      = look;
	set(chosen);
	pressed.connect([this] { open(); });
}

void Choice::set(int chosen) {
	if (_options.empty()) return;
	_chosen = std::clamp(chosen, 0, int(_options.size()) - 1);
	text    = "▼ " + _options[size_t(_chosen)];
}

void Choice::close() {
	if (_list) _list->remove();
	take_focus();
}

void Choice::open() {
	if (_options.empty() || _list) return;
	Layer& layer = ui().layer(layer_of(*this).order);  // the list's layer is above the one in which the button is
	_list = layer;
	layer.pointer  = Pointer::Takes;
	layer.on_event = [this, owner = Handle<Choice>(*this), &layer](const Event& event) {  // a click beside the list
		if (event.kind == Event::PointerDown) owner ? close() : layer.remove();
		return true;
	};

	Rect   here  = on_screen();
	double under = ui().size().y - here.bottom() - 8, over = here.top() - 8;
	bool   many  = _options.size() > MANY;
	double row   = ui().font.line_height(style->size) + 12, wanted = row * double(_options.size() + many) + 16;
	double tall  = std::min(wanted, std::max(under, over));
	auto&  panel = layer.add<Panel>();
	panel.place  = Place::at({here.left(), tall <= under ? here.bottom() : here.top() - tall}, {here.size.x, tall});
	BoxStyle board = panel.style;
	board.margin   = 8;
	panel.style    = board;
	auto& column   = panel.add<Column>(4);
	Field* search  = many ? &column.add<Field>("찾기") : nullptr;
	auto& list     = column.add<Scroll>(0);
	list.grow      = true;
	auto escape    = [this, owner = Handle<Choice>(*this)](const Event& event) {
		if (!event.tapped(Key::Escape) || !owner) return false;
		close();
		return true;
	};
	if (search) {
		search->on_event = escape;
		search->edited.connect([search, &list] {
			const std::string wanted = lower(trim(search->typed()));
			for (auto& option : list.children()) option->visible = contains(lower(*static_cast<Button&>(*option).text), wanted);
			list.to_top();
		});
	}

	ButtonStyle look = style;
	look.normal = look.disabled = {.margin = {8, 6}};
	for (size_t i = 0; i < _options.size(); i++) {
		auto& option = list.add<Button>(_options[i], nullptr, look);
		option.pressed.connect(*this, [this, i] {
			bool is_new = int(i) != _chosen;
			set(int(i));
			close();
			if (is_new) picked();
		});
		option.on_event = escape;
	}
	Element& current = *list.children()[size_t(_chosen)];
	current.take_focus();
	list.scroll_to(row * _chosen - tall / 2);
}
