#include "engine/window/returned_keys.h"

#ifdef __linux__
#include "core/text.h"

#include <SDL_syswm.h>
#include <X11/Xutil.h>
#include <X11/keysym.h>

namespace {

constexpr struct { KeySym symbol; Key key; } EDITING[] = {
	{XK_Return, Key::Enter}, {XK_KP_Enter, Key::KeypadEnter}, {XK_BackSpace, Key::Backspace}, {XK_Delete, Key::Delete},
	{XK_Left, Key::Left}, {XK_Right, Key::Right}, {XK_Up, Key::Up}, {XK_Down, Key::Down},
	{XK_Home, Key::Home}, {XK_End, Key::End}, {XK_Tab, Key::Tab}, {XK_Escape, Key::Escape},
};

bool is_letter(const std::string& text) { return text.size() == 1 && (text[0] | 0x20) >= 'a' && (text[0] | 0x20) <= 'z'; }

bool is_korean(const std::string& syllable) {
	size_t         at     = 0;
	const char32_t letter = next_character(syllable, at);
	return (letter >= U'가' && letter <= U'힣') || (letter >= U'ㄱ' && letter <= U'ㅣ');
}

void hold_ctrl(bool held) {
	int others = SDL_GetModState() & ~KMOD_CTRL;
	SDL_SetModState(SDL_Keymod(held ? others | KMOD_LCTRL : others));
}

std::optional<XKeyEvent> press_in(const SDL_Event& event) {
	if (event.type != SDL_SYSWMEVENT || event.syswm.msg->subsystem != SDL_SYSWM_X11) return {};
	const XEvent& raw = event.syswm.msg->msg.x11.event;
	return raw.type == KeyPress ? std::optional(raw.xkey) : std::nullopt;
}

// The input method takes Ctrl, too. SDL then wouldn't tell it that Ctrl is held, and Ctrl+A would also write ㅁ.
int tell_ctrl(void*, SDL_Event* event) {
	if (auto press = press_in(*event)) hold_ctrl(press->state & ControlMask);
	return 0;
}

// What a key does where no input method uses it.
std::optional<Event> meaning_of(XKeyEvent& press) {
	char       text[8] = "";
	KeySym     symbol  = 0;
	const int  count   = XLookupString(&press, text, sizeof text - 1, &symbol, nullptr);
	const bool shift   = press.state & ShiftMask, ctrl = press.state & ControlMask;
	for (auto& row : EDITING)
		if (row.symbol == symbol) return key_down(row.key, shift, ctrl);
	if (ctrl && symbol >= XK_a && symbol <= XK_z) return key_down(Key(int(Key::A) + int(symbol - XK_a)), shift, true);
	if (ctrl || count != 1 || text[0] < ' ') return {};
	if (shift && text[0] == ' ') return {};  // switches between Korean and Latin letters
	return typed(text);
}

}  // namespace

void ReturnedKeys::watch(bool on) {
	*this = {};
	SDL_EventState(SDL_SYSWMEVENT, on ? SDL_ENABLE : SDL_DISABLE);
	if (on) return SDL_AddEventWatch(tell_ctrl, nullptr);
	SDL_DelEventWatch(tell_ctrl, nullptr);
	hold_ctrl(false);
}

void ReturnedKeys::keep_last() {
	if (_last && is_letter(_last->text)) _open = true;  // the input method makes a syllable of it
	else if (_last) _returned.push_back(*_last);
	_last.reset();
}

void ReturnedKeys::hear(const SDL_Event& event) {
	if (event.type == SDL_KEYDOWN) _last.reset();  // SDL has got this key, so the input method hasn't taken it
	if (event.type == SDL_KEYDOWN || event.type == SDL_TEXTINPUT) _chooses = false;
	if (event.type == SDL_TEXTEDITING) {
		_syllable = event.edit.text;
		_open     = !_syllable.empty();
	}
	auto press = press_in(event);
	if (!press) return;

	keep_last();
	_last = meaning_of(*press);
	if (!_open) return;
	const KeySym symbol = XLookupKeysym(&*press, 0);
	_chooses = _chooses || symbol == XK_F9 || symbol == XK_Hangul_Hanja;
	// Backspace takes the syllable apart. Other languages need all these keys to choose between words.
	if (_chooses || symbol == XK_BackSpace || !(_syllable.empty() || is_korean(_syllable))) _last.reset();
	if (symbol == XK_Escape) _chooses = false;
}

bool ReturnedKeys::holds(const std::string& text) {
	const bool ends_syllable = _open && text.size() == 1;
	if (ends_syllable) _returned.push_back(typed(text));
	return ends_syllable;
}

void ReturnedKeys::deliver(Input& input) {
	keep_last();
	for (auto& event : _returned) {
		input.push(event);
		if (event.kind == Event::KeyDown) input.push(key_up(event.key));
	}
	if (!_returned.empty() && !_syllable.empty()) input.push(composing(_syllable));  // the next one has begun meanwhile
	_returned.clear();
}

#else  // browsers have no such trouble
void ReturnedKeys::watch(bool) {}
void ReturnedKeys::hear(const SDL_Event&) {}
void ReturnedKeys::keep_last() {}
bool ReturnedKeys::holds(const std::string&) { return false; }
void ReturnedKeys::deliver(Input&) {}
#endif
