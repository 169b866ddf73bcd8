// Browsers and desktop games in one room, either of them the host; a friend's link leads into it, and a hidden tab goes on.
import assert from "node:assert";
import { spawn } from "node:child_process";
import { createInterface } from "node:readline";
import test, { after, before } from "node:test";
import { open_game } from "./open.mjs";

const HOST = new URL("../../build/host", import.meta.url).pathname;  // tests/app/host_main.cpp
let game, address, friend;
let heard = [];  // what our friend on the desktop sees

before(async () => {
	game    = await open_game({ viewport: { width: 960, height: 540 } });
	address = game.page.url();
});
after(async () => {
	friend?.kill();
	await game?.close();
});

async function call_friend(...words) {
	friend?.kill();
	const lines = heard = [];
	friend = spawn(HOST, words, { stdio: ["ignore", "pipe", "inherit"], env: { ...process.env, DURUNG_RELAY: address.replace("http", "ws") } });
	createInterface({ input: friend.stdout }).on("line", line => lines.push(line));
	await game.until(() => lines.length, "the desktop game found no room");
	return lines[0];
}
const press = async (...keys) => {
	for (const key of keys) await game.page.keyboard.press(key, { delay: 200 });
};
const somebody_came = () => heard.findLast(line => /^[-+]/.test(line))?.[0] === "+";

// As browsers do it: no more pictures, and timers that hardly run.
async function stay_hidden() {
	// A picture may take long here, and who is silent for 6 s is gone until the next one.
	await game.until(somebody_came, "nobody is in the room");
	heard.length = 0;
	await game.page.evaluate(() => {
		globalThis.requestAnimationFrame = () => 0;
		Object.defineProperty(document, "hidden", { value: true });
		Object.defineProperty(document, "visibilityState", { value: "hidden" });
		document.dispatchEvent(new Event("visibilitychange"));
	});
	await new Promise(done => setTimeout(done, 10_000));
	assert.deepEqual(heard.filter(line => /^[-!]/.test(line)), []);
	assert.deepEqual(game.complaints, []);
}

test("a browser opens a room by the menu, and a desktop game comes", async () => {
	await game.until(() => game.file("names.json"), "nobody came into the village", () => press("Enter"));
	let code, one_more = true;  // Escape: a villager may be talking
	game.page.on("websocket", socket => code = socket.url().match(/room\/(\w+)\?role=host/)?.[1]);
	await game.until(() => code, "no room was opened", async () => {
		if ((one_more = !one_more)) await press("Escape");
		await press("Escape", "ArrowDown", "ArrowDown", "ArrowRight", "ArrowRight", "Enter");  // 메뉴, 같이 놀기
		await press("ArrowDown", "Enter");                                                     // 인터넷 방 만들기
	});
	assert.equal(await call_friend(code, "guest"), code);
	await game.until(somebody_came, "the desktop game sees nobody");
	assert.deepEqual(game.complaints, []);
});

test("a hidden tab stays the host", stay_hidden);

test("a link leads into the room of a desktop game", async () => {
	await game.page.goto(address + "?code=" + await call_friend());
	await game.until(somebody_came, "nobody came into the room", () => press("Enter"));
	assert.deepEqual(game.complaints, []);
});

test("a hidden tab stays in the room", stay_hidden);
