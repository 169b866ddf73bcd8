#include "screens/menu/windows.h"

#include "engine/input/event.h"

namespace {

// By alphabet. Whose key is None, only the hub opens.
constexpr WindowEntry ENTRIES[] = {
	{"설정", "option", "소리·그림·저장", Key::None, settings_window},
};

}  // namespace

std::span<const WindowEntry> window_entries() { return ENTRIES; }
