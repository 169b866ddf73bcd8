#include "engine/window/returned_keys.h"

#ifdef __linux__
#include "core/hangul.h"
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

bool is_letter(char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; }

bool is_korean(const std::string& syllable) {
	return Hangul::is_syllable(syllable) || contains("ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎㅏㅐㅑㅒㅓㅔㅕㅖㅗㅘㅙㅚㅛㅜㅝㅞㅟㅠㅡㅢㅣ", syllable);
}

void hold_ctrl(bool held) {
	int others = SDL_GetModState() & ~KMOD_CTRL;
	SDL_SetModState(SDL_Keymod(held ? others | KMOD_LCTRL : others));
}

// The input method takes Ctrl, too. SDL then wouldn't tell it that Ctrl is held, and Ctrl+A would also write ㅁ.
int tell_ctrl(void*, SDL_Event* event) {
	if (event->type != SDL_SYSWMEVENT || event->syswm.msg->subsystem != SDL_SYSWM_X11) return 0;
	const XEvent& raw = event->syswm.msg->msg.x11.event;
	if (raw.type == KeyPress) hold_ctrl(raw.xkey.state & ControlMask);
	return 0;
}

}  // namespace

void ReturnedKeys::watch(bool on) {
	SDL_EventState(SDL_SYSWMEVENT, on ? SDL_ENABLE : SDL_DISABLE);
	if (on) return SDL_AddEventWatch(tell_ctrl, nullptr);
	SDL_DelEventWatch(tell_ctrl, nullptr);
	hold_ctrl(false);
}

void ReturnedKeys::keep_last() {
	if (_last) _taken.push_back(*_last);
	_last.reset();
}

void ReturnedKeys::hear(const SDL_Event& event) {
	if (event.type == SDL_KEYDOWN) _last.reset();  // SDL has got this key, so the input method hasn't taken it
	if (event.type == SDL_KEYDOWN || event.type == SDL_TEXTINPUT) _chooses = false;
	if (event.type == SDL_TEXTEDITING) {
		_syllable = event.edit.text;
		_open     = !_syllable.empty();
	}
	if (event.type != SDL_SYSWMEVENT || event.syswm.msg->subsystem != SDL_SYSWM_X11) return;
	XEvent raw = event.syswm.msg->msg.x11.event;
	if (raw.type != KeyPress) return;
	keep_last();

	char   letters[8] = "";
	KeySym symbol     = 0;
	int    count      = XLookupString(&raw.xkey, letters, sizeof letters - 1, &symbol, nullptr);
	bool   shift = raw.xkey.state & ShiftMask, ctrl = raw.xkey.state & ControlMask;
	if (_open && (symbol == XK_F9 || symbol == XK_Hangul_Hanja)) _chooses = true;
	if (_chooses) {
		_chooses = symbol != XK_Escape;
		return;
	}
	for (auto& row : EDITING)
		if (row.symbol == symbol) {
			bool its_own = row.key == Key::Backspace && _open;  // the input method uses this key itself, to take the unfinished syllable apart
			if (!its_own) _last = Press{key_down(row.key, shift, ctrl), ""};
			_open = _open && its_own;
			return;
		}
	if (ctrl && symbol >= XK_a && symbol <= XK_z) _last = Press{key_down(Key(int(Key::A) + int(symbol - XK_a)), shift, true), ""};
	if (ctrl || count != 1 || letters[0] < ' ') return;
	if (is_letter(letters[0])) _open = true;
	else if (!(shift && letters[0] == ' ')) _last = Press{{}, letters};  // shift and blank switch between Korean and Latin letters: that isn't text
}

std::string ReturnedKeys::in_order(const std::string& text) {
	bool ends_syllable = !_syllable.empty() && is_korean(_syllable) && text.size() == 1;
	if (ends_syllable) _early += text;
	return ends_syllable ? "" : text + std::exchange(_early, "");
}

void ReturnedKeys::deliver(Input& input) {
	keep_last();
	if (!_early.empty()) input.push(typed(std::exchange(_early, "")));
	// Only for Korean: other input methods use these keys to choose between words.
	bool korean = _syllable.empty() || is_korean(_syllable);
	for (auto& press : _late) {
		if (!korean) break;
		if (!press.text.empty()) {
			input.push(typed(press.text));
			continue;
		}
		input.push(press.key);
		input.push(key_up(press.key.key));
	}
	_late = std::exchange(_taken, {});
}

#else  // browsers have no such trouble
void ReturnedKeys::watch(bool) {}
void ReturnedKeys::hear(const SDL_Event&) {}
std::string ReturnedKeys::in_order(const std::string& text) { return text; }
void ReturnedKeys::deliver(Input&) {}
void ReturnedKeys::keep_last() {}
#endif
