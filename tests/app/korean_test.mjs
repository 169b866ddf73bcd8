// Writes a name with the Korean input method of most Linux desktops: needs ibus-hangul, xdotool and dbus-daemon.
import assert from "node:assert";
import { execFileSync, spawnSync } from "node:child_process";
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import test from "node:test";

const missing = ["ibus-daemon", "/usr/libexec/ibus-engine-hangul", "xdotool", "dbus-run-session"].filter(
	tool => spawnSync("sh", ["-c", `command -v ${tool}`]).status !== 0);

// Enter twice: past the title, and past the name. "rkfka 1" are the keys of 가람 1.
const HANDS = `
	gsettings set org.freedesktop.ibus.engine.hangul initial-input-mode hangul
	ibus-daemon -xr -p disable & input=$!
	sleep 3; ibus engine hangul
	build/morakan --user "$HOME" & game=$!
	for i in $(seq 60); do window=$(xdotool search --class morakan | tail -1); [ "$window" ] && break; sleep 0.5; done
	xdotool windowfocus "$window"
	for i in $(seq 40); do
		xdotool key --delay 200 Return; sleep 2
		xdotool type --delay 300 "rkfka 1"; sleep 1
		xdotool key --delay 200 Return; sleep 2
		xdotool key --delay 200 Return; sleep 2
		[ -e "$HOME/names.json" ] && break
	done
	kill $game $input`;

test("a Korean name arrives as it was typed", { skip: missing.length > 0 && `missing: ${missing.join(", ")}` }, () => {
	const home = mkdtempSync(tmpdir() + "/morakan-korean-");
	try {
		writeFileSync(home + "/settings.json", '{"asked": true, "light_gfx": true}');
		mkdirSync(home + "/run", { mode: 0o700 });
		execFileSync("xvfb-run", ["-a", "-s", "-screen 0 1280x720x24", "dbus-run-session", "bash", "-c", HANDS], {
			env: { ...process.env, HOME: home, XDG_RUNTIME_DIR: home + "/run", SDL_IM_MODULE: "ibus", XMODIFIERS: "@im=ibus", LANG: "C.UTF-8" },
			stdio: "ignore", timeout: 300_000 });
		assert(existsSync(home + "/names.json"), "nobody came into the village");
		assert.deepEqual(JSON.parse(readFileSync(home + "/names.json", "utf8")), ["가람 1"]);
	} finally {
		rmSync(home, { recursive: true, force: true });
	}
});
