#include "engine/window/browser.h"

#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#include <emscripten/html5.h>

EM_JS(int, page_has_touch, (), { return navigator.maxTouchPoints > 0 ? 1 : 0; });

// Safari, and every browser of an iPhone. A page on the home screen is spared.
EM_JS(int, page_forgets, (), { return navigator.vendor.startsWith("Apple") && !navigator.standalone ? 1 : 0; });

EM_JS(void, page_safe_area, (double* sides), {
	var probe = document.createElement("div");
	probe.style.cssText = "position:fixed;visibility:hidden;padding:env(safe-area-inset-top) env(safe-area-inset-right) env(safe-area-inset-bottom) env(safe-area-inset-left)";
	document.body.appendChild(probe);
	var style = getComputedStyle(probe), ratio = window.devicePixelRatio || 1;
	var names = ["paddingLeft", "paddingTop", "paddingRight", "paddingBottom"];
	for (var i = 0; i < 4; i++) HEAPF64[(sides >> 3) + i] = (parseFloat(style[names[i]]) || 0) * ratio;
	probe.remove();
});

// What the hidden text element reports. page_start_typing uses the same numbers.
enum Typed { Nothing, Settled, Composed, Erased, GameKey };

// The hidden text element contains a blank, and behind it what was written. After each change it is compared with what the
// game has heard: keyboards put syllables together in many ways, and an iPhone's does it by taking back the last letter and
// writing another one. Meanwhile nobody else may change the text, or the keyboard would begin a new syllable with each
// letter. When the blank disappears, a letter was erased that stood in the game's field before.
EM_JS(void, page_start_typing, (int x, int y, int height), {
	var page = Module.writing;
	if (!page) {
		var field = document.createElement("input");
		page = Module.writing = {field: field, said: [], wanted: false};
		field.autocomplete = field.autocapitalize = "off";
		field.setAttribute("autocorrect", "off");
		field.spellcheck = false;
		field.enterKeyHint = "done";  // else a phone may offer a key that leads to the next field, and sends no Enter
		field.style.cssText = "position:fixed;opacity:0;width:2px;border:0;padding:0;font-size:16px;pointer-events:none";
		document.body.appendChild(field);
		var SETTLED = 1, COMPOSED = 2, ERASED = 3, GAME_KEY = 4;  // as in Typed
		var say = function(kind, text) { page.said.push([kind, text]); };
		var heard, syllable;  // the letters that the game has; what is still being put together
		var reset = page.reset = function() {
			field.value = " ";
			field.setSelectionRange(1, 1);
			heard = [" "];
			syllable = "";
		};
		var compare = function() {
			var at = syllable ? field.value.lastIndexOf(syllable) : -1, same = 0;
			var settled = Array.from(at < 0 ? field.value : field.value.slice(0, at) + field.value.slice(at + syllable.length));
			while (same < heard.length && heard[same] === settled[same]) same++;
			say(COMPOSED, "");
			for (var i = same; i < heard.length; i++) say(ERASED, "");
			if (same < settled.length) say(SETTLED, settled.slice(same).join(""));
			if (at >= 0) say(COMPOSED, syllable);
			heard = settled;
			if (!field.value) reset();
		};
		field.addEventListener("compositionupdate", function(e) { syllable = e.data || ""; });
		field.addEventListener("compositionend", function() { syllable = ""; compare(); });
		field.addEventListener("input", compare);
		// Keys that write or erase letters are for this element, and so is Ctrl+V, because only the browser may read the
		// clipboard. All others go to the game, and may move its caret. 229 is what an input method has taken for itself.
		// AltGr, which writes letters, looks like Ctrl and Alt.
		field.addEventListener("keydown", function(e) {
			var orders = (e.ctrlKey || e.metaKey) && !e.altKey && e.keyCode !== 86;
			var writes = (e.key.length === 1 && !orders) || e.key === "Backspace" || e.key === "Process" || e.key === "Unidentified" || e.key === "HangulMode";
			if (writes || e.keyCode === 229) return e.stopPropagation();
			say(GAME_KEY, "");
			if (!e.isComposing) reset();
		});
		// A phone's own keyboard names its Enter in `key` alone, and SDL ignores keys without a `code`. Those that reach the
		// game have the same name in both. The window listens, because the field may be gone before the key is released.
		var name_place = function(e) {
			if (!e.code || e.code === "Unidentified") Object.defineProperty(e, "code", {value: e.key});
		};
		window.addEventListener("keydown", name_place, true);
		window.addEventListener("keyup", name_place, true);
		// Some phones open their keyboard only when the element gets its focus during a touch.
		var view = window.visualViewport || {};
		page.measure = function() {
			if (page.wide !== view.width) page.tall = 0;
			page.wide = view.width;
			page.tall = Math.max(page.tall, view.height);
		};
		window.addEventListener("touchend", function() {
			if (!page.wanted) return;
			page.measure();
			if (view.height > 0.85 * page.tall) field.blur();  // no keyboard covers the page
			field.focus();
		}, true);
	}
	page.field.style.left = x + "px";
	page.field.style.top = y + "px";
	page.field.style.height = height + "px";
	if (page.wanted && document.activeElement === page.field) return;
	page.measure();
	page.wanted = true;
	page.said = [];
	page.reset();
	page.field.focus({preventScroll: true});
});

EM_JS(void, page_stop_typing, (), {
	var page = Module.writing;
	if (!page || !page.wanted) return;
	page.wanted = false;
	page.field.blur();
});

EM_JS(int, page_next_typed, (char* text, int room), {
	var next = Module.writing && Module.writing.said.shift();
	if (!next) return 0;
	stringToUTF8(next[1], text, room);
	return next[0];
});

// A browser takes its time: it may still be taking the pointer back when the game wants it again, and it may give it when
// the game has let go. Until `pointerLeaves` (ms) the player hasn't taken it back, and the game asks again at once.
EM_JS(void, page_wants_pointer, (), {
	if (document.pointerLockElement) Module.pointerLeaves = performance.now() + 1000;
	Module.hadPointer = false;
});
EM_JS(int, page_lost_pointer, (int wanted, int ask), {
	var has = !!document.pointerLockElement, gone = wanted && Module.hadPointer && !has;
	var lost = gone && !(performance.now() < Module.pointerLeaves);
	if (has && !wanted) document.exitPointerLock();
	if (!has && wanted && !lost && (ask || gone)) Module.canvas.requestPointerLock();
	Module.hadPointer = has && wanted;
	return lost ? 1 : 0;
});

// A page loaded over plain http can't use the clipboard; but it can select a text and have the browser copy that. What the
// browser refuses now, page.js tries again.
EM_JS(void, page_copy, (const char* words), {
	var text = UTF8ToString(words);
	var done = function() { Module.copy = null; };
	var old_way = function() {
		var field = document.createElement("textarea"), had = document.activeElement;
		field.value = text;
		field.readOnly = true;  // no keyboard on phones
		field.style.cssText = "position:fixed;opacity:0;font-size:16px";
		document.body.appendChild(field);
		field.select();
		field.setSelectionRange(0, text.length);
		if (document.execCommand("copy")) done();
		field.remove();
		if (had) had.focus();
	};
	Module.copy = function() {
		if (navigator.clipboard) navigator.clipboard.writeText(text).then(done, old_way);
		else old_way();
	};
	Module.copy();
});

bool Browser::has_touch() { return page_has_touch(); }
bool Browser::forgets() { return page_forgets(); }
double Browser::dots() { return emscripten_get_device_pixel_ratio(); }

Rect Browser::safe_area(Vec2 device_size) {
	double sides[4] = {};
	page_safe_area(sides);
	return {sides[0], sides[1], device_size.x - sides[0] - sides[2], device_size.y - sides[1] - sides[3]};
}

void Browser::start_typing(int x, int y, int height) { page_start_typing(x, y, height); }
void Browser::stop_typing() { page_stop_typing(); }

bool Browser::read_typing(Input& input) {
	char text[4096];
	while (int kind = page_next_typed(text, sizeof text)) {
		if (kind == GameKey) return true;
		if (kind == Erased) input.tap(Key::Backspace);
		else input.push(kind == Settled ? typed(text) : composing(text));
	}
	return false;
}

void Browser::wants_pointer() { page_wants_pointer(); }
bool Browser::lost_pointer(bool wanted, bool ask) { return page_lost_pointer(wanted, ask); }
void Browser::copy(const std::string& text) { page_copy(text.c_str()); }

#else
#include <cstdlib>

bool Browser::has_touch() { return false; }
bool Browser::forgets() { return false; }
double Browser::dots() {
	const char* phone = std::getenv("DOTS");  // so pictures can be taken as a phone's screen would show them
	return phone ? std::atof(phone) : 1;
}
Rect Browser::safe_area(Vec2 device_size) { return {{0, 0}, device_size}; }
void Browser::start_typing(int, int, int) {}
void Browser::stop_typing() {}
bool Browser::read_typing(Input&) { return false; }
void Browser::wants_pointer() {}
bool Browser::lost_pointer(bool, bool) { return false; }
void Browser::copy(const std::string&) {}

#endif
