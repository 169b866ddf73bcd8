#include "net/relay_frames.h"

#include "core/json.h"
#include "core/text.h"

#include <algorithm>
#include <limits>

static constexpr const char* KIND_NAMES[] = {"id", "join", "leave", "kick", "err"};  // as Control::Kind

static void write_number(char* at, uint32_t number) {
	for (int i = 0; i < 4; i++) at[i] = char(number >> (8 * i));
}
static PeerId read_number(std::string_view bytes, size_t at) {
	uint32_t number = 0;
	for (size_t i = 0; i < 4; i++) number |= uint32_t(uint8_t(bytes[at + i])) << (8 * i);
	return PeerId(number);
}

uint8_t RelayFrames::make_flags(int mode, int channel) { return uint8_t(std::clamp(mode, 0, 2) | std::clamp(channel, 0, 63) << 2); }

void RelayFrames::stamp(char* frame, PeerId from) { write_number(frame + 4, uint32_t(from)); }

std::string RelayFrames::pack(PeerId to, PeerId from, uint8_t flags, std::string_view payload) {
	std::string bytes(HEAD, char(flags));
	write_number(bytes.data(), uint32_t(to));
	stamp(bytes.data(), from);
	return bytes.append(payload);
}

std::optional<RelayFrames::Frame> RelayFrames::unpack(std::string_view bytes) {
	if (bytes.size() < HEAD || bytes.size() > LONGEST) return {};
	uint8_t flags = uint8_t(bytes[8]);
	if ((flags & 3) > Reliable) return {};
	return Frame{read_number(bytes, 0), read_number(bytes, 4), Mode(flags & 3), flags >> 2, bytes.substr(HEAD)};
}

std::string RelayFrames::text(const Control& control) {
	Json::Map map{{"t", KIND_NAMES[control.kind]}};
	if (control.kind == Control::Refused) map.push_back({"reason", control.reason});
	else map.push_back({"id", control.id});
	return Json(std::move(map)).text();
}

std::optional<RelayFrames::Control> RelayFrames::parse_control(std::string_view text) {
	if (text.size() > 4 * MAX_CONTROL || length(text) > MAX_CONTROL) return {};
	auto json = Json::parse(text);
	if (!json || !json->is_map()) return {};
	auto kind = std::find((*json)["t"].is_text() ? KIND_NAMES : std::end(KIND_NAMES), std::end(KIND_NAMES), (*json)["t"].str());
	if (kind == std::end(KIND_NAMES)) return {};
	Control control{Control::Kind(kind - KIND_NAMES)};
	if (control.kind == Control::Refused) {
		control.reason = (*json)["reason"].str();
		return control;
	}
	int64_t id = (*json)["id"].whole();
	if (id <= 0 || id > std::numeric_limits<PeerId>::max()) return {};
	control.id = PeerId(id);
	return control;
}
