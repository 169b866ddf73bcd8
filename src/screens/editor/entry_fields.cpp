#include "screens/editor/entry_fields.h"

#include "core/text.h"
#include "engine/ui/forms.h"
#include "engine/ui/ui.h"
#include "screens/widgets/ui_style.h"

#include <cmath>

namespace {

constexpr double TITLE = 128, NARROW = 560;  // px; on a narrower screen the title stands above its field
constexpr double INDENT = 14;

// One field of the form: its title, something to change the value with, and a line of help.
class FieldBox : public Panel {
public:
	FieldBox(Element* parent, EntryForm& form, const SchemaField& field, Holder holder)
	    : Panel(parent, BoxStyle{.margin = {0, 2}}), _form(form), _field(field), _holder(std::move(holder)) {
		Element* box = &add<Column>(4);
		if (ui().size().x >= NARROW) box = &box->add<Row>(10);
		auto& head    = box->add<Column>(4);
		head.min_size = Vec2{TITLE, 0};
		head.add<Gap>(2);  // on one line with what stands in the field
		_title        = &head.add<Label>(field.label, UiStyle::text(Tok::BODY, Tok::INK_TITLE, Align::Start, true));
		auto& right   = box->add<Column>(4);
		right.grow    = true;
		auto& both    = right.add<Row>(4);
		_room         = &both.add<Column>(4);
		_room->grow   = true;
		_clear        = &both.add<Button>("비우기", [this] {
			_holder().erase(_field.key);
			build();
		});
		if (!field.desc.empty()) right.add<Label>(field.desc, UiStyle::text(Tok::SUB, Tok::INK_SUB, Align::Start, true));
		for (const Json::Member& row : now().members()) _counts.emplace_back(row.key, row.value);
		build();
	}

private:
	EntryForm&         _form;
	const SchemaField& _field;
	Holder             _holder;
	Label*             _title = nullptr;
	Button*            _clear = nullptr;
	Column*            _room  = nullptr;
	std::vector<std::pair<std::string, Json>> _counts;  // of a dict_int; a row may not know its thing yet

	const Json& now() const { return std::as_const(_holder())[_field.key]; }
	Json        shown() const { return _holder().has(_field.key) ? now() : ContentSchema::default_of(_field); }

	void write(Json value) {
		_holder().set(_field.key, std::move(value));
		tell_state();
	}
	void write_text(const std::string& text) {
		if (text.empty() && _field.optional) _holder().erase(_field.key);
		else write(text);
	}

	// A number can't look empty: its title tells when the record has none.
	void tell_state() {
		bool number     = _field.type == "int" || _field.type == "float" || _field.type == "int_pair" || _field.type == "bool";
		bool absent     = !_holder().has(_field.key);
		_title->text    = _field.label + (number && absent ? "\n(안 적었어요)" : "");
		_clear->visible = number && !absent && _field.optional;
	}

	void build() {
		constexpr struct {
			std::string_view type;
			void (FieldBox::*build)();
		} WIDGETS[] = {
			{"multiline", &FieldBox::lines},     {"int", &FieldBox::number},          {"float", &FieldBox::number},      {"bool", &FieldBox::tick},
			{"choice", &FieldBox::choice},       {"ref", &FieldBox::choice},          {"int_pair", &FieldBox::pair},     {"dict_int", &FieldBox::counts},
			{"list_text", &FieldBox::texts},     {"list_dict", &FieldBox::groups},    {"dict_free", &FieldBox::free_text},
		};
		_room->clear();
		tell_state();
		for (auto& row : WIDGETS)
			if (row.type == _field.type) return (this->*row.build)();
		line();
	}

	Field& text_field(Element& room, int rows, const std::string& text, std::function<void(const std::string&)> edited) {
		auto& field    = room.add<Field>();
		field.rows     = rows;
		field.text     = text;
		field.grow     = true;
		field.min_size = Vec2{0, ui().input.touch_mode ? Tok::TOUCH_MIN : 0};
		field.edited.connect([&field, edited = std::move(edited)] { edited(*field.text); });
		return field;
	}
	static std::string plain(const Json& value) { return value.is_null() ? "" : value.is_text() ? value.str() : value.text(); }

	void line() {
		text_field(*_room, 1, plain(now()), [this](const std::string& text) { write_text(text); }).placeholder = now().is_null() ? plain(ContentSchema::default_of(_field)) : "";
	}
	void lines() {
		text_field(*_room, 4, plain(now()), [this](const std::string& text) { write_text(text); }).min_size = Vec2{0, 90};
	}
	void free_text() {
		auto read = [this](const std::string& text) {
			if (trim(text).empty() && _field.optional) write_text("");
			else write(EntryForm::from_free_text(text));
		};
		text_field(*_room, 6, EntryForm::free_text(now()), read).min_size = Vec2{0, 120};
	}

	static double as_number(const Json& value) { return value.is_number() ? value.real() : read_real(value.str()); }
	NumberBox& number_box(Element& room, const SchemaField& field, double value) {
		auto [low, high, step] = EntryForm::range(field, value);
		return room.add<NumberBox>(value, low, high, step);
	}

	void number() {
		auto& box = number_box(*_room, _field, as_number(shown()));
		box.picked.connect([this, &box] {
			// Rounded to a thousandth, or 0.35 would be written as 0.35000000000000003.
			if (_field.type == "int") write(std::llround(box.value()));
			else write(std::round(box.value() * 1000) / 1000);
		});
	}

	void pair() {
		Element& room = ui().size().x >= NARROW ? static_cast<Element&>(_room->add<Row>(6)) : *_room;
		const Json       both = shown();
		constexpr size_t TWO  = 2;
		const char*      names[TWO] = {"최소", " ~ 최대"};
		for (size_t i = 0; i < TWO; i++) {
			TextStyle word = UiStyle::text(Tok::BODY);
			word.upright   = Align::Centre;
			room.add<Label>(names[i], word);
			auto& box = number_box(room, _field, i < both.items().size() ? as_number(both.items()[i]) : 0);
			box.grow  = true;
			box.picked.connect([this, &box, i] {
				Json both = shown();
				both.make_list().resize(TWO, 0);
				both.make_list()[i] = std::llround(box.value());
				write(both);
			});
		}
	}

	void tick() {
		auto& box = _room->add<Check>("예 / 아니오", shown().truth());
		box.picked.connect([this, &box] { write(box.on); });
	}

	void choice() {
		auto  options = _form.options(_field, _holder());
		auto& list    = _room->add<Choice>(options.labels, options.chosen, _field.type == "ref" ? "(없어요)" : "(고를 게 없어요)");
		list.picked.connect([this, &list, values = std::move(options.values)] { EntryForm::choose(_holder(), _field.key, values[size_t(list.chosen())]); });
	}

	void add_button(const char* text, std::function<void()> act, Element* room = nullptr) {
		(room ? room : _room)->add<Button>(text, std::move(act)).fit = room ? Align::Fill : Align::Start;
	}

	// ---- lists. When a row is added or removed, the list's fields are made anew

	void write_counts() {
		Json all = Json::map();
		for (auto& [id, count] : _counts)
			if (!id.empty()) all.set(id, count);
		write(all);
	}
	void counts() {
		for (size_t i = 0; i < _counts.size(); i++) {
			auto& row     = _room->add<Row>(6);
			auto  options = _form.names_of(_field.ref_kind, _counts[i].first);
			auto& list    = row.add<Choice>(options.labels, options.chosen, "(없어요)");
			list.grow     = true;
			list.picked.connect([this, &list, i, values = std::move(options.values)] {
				_counts[i].first = values[size_t(list.chosen())].str();
				write_counts();
			});
			auto& box    = row.add<NumberBox>(as_number(_counts[i].second), 0, std::max(99999.0, as_number(_counts[i].second)));
			box.min_size = Vec2{150, 0};
			box.picked.connect([this, &box, i] {
				_counts[i].second = std::llround(box.value());
				write_counts();
			});
			add_button("지우기", [this, i] {
				_counts.erase(_counts.begin() + ptrdiff_t(i));
				write_counts();
				build();
			}, &row);
		}
		add_button("＋ 추가", [this] {
			_counts.emplace_back("", 1);
			build();
		});
	}

	Json::List& list() { return _holder().at(_field.key).make_list(); }
	void take_out(size_t i) {
		list().erase(list().begin() + ptrdiff_t(i));
		build();
	}
	void put_in(Json row) {
		list().push_back(std::move(row));
		build();
	}

	void texts() {
		for (size_t i = 0; i < now().items().size(); i++) {
			auto& row = _room->add<Row>(6);
			text_field(row, 1, plain(now().items()[i]), [this, i](const std::string& text) { list()[i] = text; });
			add_button("지우기", [this, i] { take_out(i); }, &row);
		}
		add_button("＋ 추가", [this] { put_in(""); });
	}

	void groups() {
		for (size_t i = 0; i < now().items().size(); i++) {
			auto& head  = _room->add<Row>(6);
			auto& fold  = head.add<Button>("▼ " + fill("%d번째", i + 1));
			fold.grow   = true;
			add_button("지우기", [this, i] { take_out(i); }, &head);
			auto& group = _room->add<Panel>(BoxStyle{.margin = {INDENT, 0, 0, 0}});
			add_fields(group.add<Column>(4), _form, _field.item_fields, [this, i]() -> Json& { return list()[i]; });
			fold.pressed.connect([&fold, &group, i] {
				group.visible = !group.visible;
				fold.text     = (group.visible ? "▼ " : "▶ ") + fill("%d번째", i + 1);
			});
		}
		add_button("＋ 추가", [this] { put_in(EntryForm::new_row(_field.item_fields)); });
	}
};

}  // namespace

void add_fields(Element& column, EntryForm& form, const std::vector<SchemaField>& fields, const Holder& holder) {
	for (const SchemaField& field : fields) column.add<FieldBox>(form, field, holder);
}
