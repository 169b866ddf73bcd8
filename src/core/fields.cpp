#include "core/fields.h"

Fields::Fields(const Json& from, Damage* damage) : _from(&from.members()), _known(_from->size()), _damage(damage) {}

// Files mostly keep the order in which the fields are listed, so the search goes on where it ended.
const Json* Fields::next(std::string_view key) {
	for (size_t tried = 0; tried < _from->size(); ++tried, ++_next) {
		if (_next >= _from->size()) _next = 0;
		if ((*_from)[_next].key != key) continue;
		_known[_next] = true;
		return &(*_from)[_next++].value;
	}
	return nullptr;
}

void Fields::rest(std::string& unknown) {
	if (reading()) {
		Json::Map left;
		for (size_t i = 0; i < _from->size(); ++i)
			if (!_known[i]) left.push_back((*_from)[i]);
		unknown = left.empty() ? "" : Json(std::move(left)).text();
		return;
	}
	if (unknown.empty()) return;
	const std::optional<Json> left = Json::parse(unknown);
	if (!left) return;
	for (const Json::Member& member : left->members()) {
		bool written = false;
		for (const Json::Member& ours : *_to) written |= ours.key == member.key;
		if (!written) _to->push_back(member);
	}
}

namespace fields_detail {

// Gives null for what is no number. A number that somebody wrote as a text is taken, but noted as damage: the game itself
// never writes it so.
static Json number_in(const Json& json, Fields::Damage* damage) {
	if (json.is_number()) return json;
	const std::optional<Json> inner = json.is_text() ? Json::parse(json.str()) : std::nullopt;
	if (!inner || !inner->is_number()) return {};
	if (damage) damage->push_back("\"" + json.str() + "\"");
	return *inner;
}

bool take_whole(const Json& json, int64_t& value, Fields::Damage* damage) {
	const Json number = number_in(json, damage);
	value = number.whole(value);
	return number.is_number();
}

bool take_real(const Json& json, double& value, Fields::Damage* damage) {
	const Json number = number_in(json, damage);
	value = number.real(value);
	return number.is_number();
}

}  // namespace fields_detail
