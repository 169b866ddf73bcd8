#include "net/room_code.h"

#include "core/text.h"

#include <random>

std::string RoomCode::make(std::string_view bytes) {
	std::string code;
	for (size_t i = 0; i < LENGTH; i++) code += CHARS[(bytes.empty() ? 0 : uint8_t(bytes[i % bytes.size()])) % CHARS.size()];
	return code;
}

std::string RoomCode::fresh() {
	std::random_device system;
	std::string        bytes;
	for (size_t i = 0; i < LENGTH; i++) bytes += char(system());
	return make(bytes);
}

std::string RoomCode::normalize(std::string_view text) {
	std::string code;
	for (char c : text) {
		char capital = c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c;
		if (CHARS.find(capital) != CHARS.npos) code += capital;
	}
	return code.size() == LENGTH ? code : "";
}

std::string RoomCode::invitation(std::string_view page, std::string_view code) {
	bool leads_here = page.empty();
	for (std::string_view own : {"://localhost", "://127.", "://[::1]"}) leads_here |= page.find(own) != page.npos;
	return leads_here ? std::string(code) : fill("%s?code=%s", page.substr(0, page.find_first_of("?#")), code);
}

std::string RoomCode::in_page(std::string_view page) {
	const size_t query = page.find('?');
	if (query == page.npos) return "";
	for (auto& part : split(page.substr(query + 1, page.find('#', query) - query - 1), "&"))
		if (part.starts_with("code=")) return normalize(std::string_view(part).substr(5));
	return "";
}

std::string RoomCode::url(std::string_view relay, std::string_view code, bool host, std::string_view key) {
	std::string base = trim(relay);
	while (base.ends_with('/')) base.pop_back();
	return fill("%s/room/%s?role=%s%s%s", base, code, host ? "host" : "join", key.empty() ? "" : "&key=", key);
}
