// Browsers and desktop games in one room: a friend's link leads into it, either of them may be the host, and a hidden tab
// goes on.
import assert from "node:assert";
import { spawn } from "node:child_process";
import { createInterface } from "node:readline";
import test, { after, before } from "node:test";
import { open_game } from "./open.mjs";

const HOST = new URL("../../build/host", import.meta.url).pathname;  // tests/app/host_main.cpp
let relay, friend, game;
let heard = [];  // what our friend on the desktop sees

function call_friend(...words) {
	friend?.kill();
	heard  = [];
	const lines = heard;
	friend = spawn(HOST, words, { stdio: ["ignore", "pipe", "inherit"], env: { ...process.env, DURUNG_RELAY: relay } });
	createInterface({ input: friend.stdout }).on("line", line => lines.push(line));
}
const somebody_came = () => heard.findLast(line => /^[-+]/.test(line))?.[0] === "+";

before(async () => {
	game = await open_game({ viewport: { width: 960, height: 540 } }, async address => {
		relay = address.replace("http", "ws");
		call_friend();
		while (!heard.length) await new Promise(done => setTimeout(done, 100));
		return "?code=" + heard[0];
	});
});
after(async () => {
	friend?.kill();
	await game?.close();
});

// As browsers hide a tab: no more pictures, and its timers hardly run.
const hide = hidden => game.page.evaluate(hidden => {
	globalThis.draw ??= requestAnimationFrame;
	globalThis.requestAnimationFrame = hidden ? act => (globalThis.waiting = act, 0) : draw;
	for (const [name, value] of [["hidden", hidden], ["visibilityState", hidden ? "hidden" : "visible"]])
		Object.defineProperty(document, name, { value, configurable: true });
	document.dispatchEvent(new Event("visibilitychange"));
	if (!hidden) draw(waiting);
}, hidden);

async function stay_hidden() {
	// A picture may take long here, and who is silent for 6 s is gone until the next one.
	await game.until(somebody_came, "nobody is in the room");
	await hide(true);
	heard.length = 0;
	await new Promise(done => setTimeout(done, 10_000));
	assert.deepEqual(heard.filter(line => /^[-!]/.test(line)), []);
	await hide(false);
	assert.deepEqual(game.complaints, []);
}

test("a link leads into the room of a desktop game", async () => {
	const came = async () => await game.file("names.json") && somebody_came();
	await game.until(came, "nobody came into the room", () => game.page.keyboard.press("Enter", { delay: 200 }));
	assert.deepEqual(game.complaints, []);
});

test("a hidden tab stays in the room", stay_hidden);

test("whose host is gone opens a room, and a desktop game comes", async () => {
	friend.kill("SIGKILL");
	let code;
	game.page.on("websocket", socket => code = socket.url().match(/room\/(\w+)\?role=host/)?.[1]);
	const press = async (...keys) => {
		for (const key of keys) await game.page.keyboard.press(key, { delay: 200 });
	};
	await game.until(() => code, "no room was opened", async () => {
		await press("Escape", "ArrowDown", "ArrowDown", "ArrowDown", "Enter", "Enter");  // the menu, 친구 방, 인터넷 방 만들기
	});
	call_friend(code, "guest");
	await game.until(somebody_came, "the desktop game sees nobody");
});

test("a hidden tab goes on as the host", stay_hidden);
