// Writes a name with the Korean input method of most Linux desktops: needs ibus-hangul, xdotool and dbus-daemon.
import assert from "node:assert";
import { spawn, spawnSync } from "node:child_process";
import { existsSync, mkdirSync, mkdtempSync, readFileSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import test from "node:test";
import { clear_away, colours_on, TITLE, until, VILLAGE } from "./screen.mjs";

const missing = ["ibus-daemon", "/usr/libexec/ibus-engine-hangul", "xdotool", "dbus-run-session"].filter(
	tool => spawnSync("sh", ["-c", `command -v ${tool}`]).status !== 0);

const SLOWLY = Number(process.env.SLOWLY ?? 1);  // times as much time between two keys, for a busy machine

// The input method and the keys need the session's own display and bus, so a shell in there does what it is told.
const HANDS = `
	gsettings set org.freedesktop.ibus.engine.hangul initial-input-mode hangul
	ibus-daemon -xr -p disable &
	until ibus engine hangul; do sleep 0.5; done
	build/morakan --user "$HOME" --network here &
	until window=$(xdotool search --class morakan | tail -1) && [ "$window" ]; do sleep 0.5; done
	xdotool windowfocus "$window"
	while read -r order; do eval "$order"; done`;

test("a Korean name arrives as it was typed", { skip: missing.length > 0 && `missing: ${missing.join(", ")}` }, async () => {
	const home = mkdtempSync(tmpdir() + "/morakan-korean-");
	writeFileSync(home + "/settings.json", '{"asked": true}');
	mkdirSync(home + "/run", { mode: 0o700 });
	const session = spawn("xvfb-run", ["-a", "-s", `-screen 0 960x540x24 -fbdir ${home}`, "dbus-run-session", "bash", "-c", HANDS], {
		env: { ...process.env, HOME: home, XDG_RUNTIME_DIR: home + "/run", SDL_IM_MODULE: "ibus", XMODIFIERS: "@im=ibus", LANG: "C.UTF-8" },
		detached: true, stdio: ["pipe", "ignore", "ignore"] });
	const enter = () => session.stdin.write("xdotool key --delay 200 Return\n");
	try {
		await until(() => colours_on(home) >= TITLE, () => "no title");
		enter();
		await until(() => colours_on(home) >= VILLAGE, () => "no page for the name");
		const press = (how, keys) => session.stdin.write(`sleep ${SLOWLY}; xdotool ${how} --delay ${300 * SLOWLY} ${keys}\n`);
		press("type", "sk");
		press("key", "ctrl+a");
		press("type", '"rkfka 1"');  // 가람 1
		session.stdin.write("gsettings set org.freedesktop.ibus.engine.hangul use-event-forwarding false\n");  // as other input methods hand keys back
		press("type", '"sk 2"');  // 나 2
		session.stdin.write(`sleep ${SLOWLY}\n`);
		await until(() => existsSync(home + "/names.json"), () => "nobody came into the village", enter);
		assert.deepEqual(JSON.parse(readFileSync(home + "/names.json", "utf8")), ["가람 1나 2"]);
	} finally {
		process.kill(-session.pid);
		clear_away(home);
	}
});
