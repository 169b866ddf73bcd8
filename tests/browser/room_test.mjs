// Browsers and desktop games in one room, either of them the host; a friend's link leads into it, and a hidden tab goes on.
import assert from "node:assert";
import test, { after, before } from "node:test";
import { call_friend } from "./friend.mjs";
import { open_game } from "./open.mjs";

let game, address, friend;
before(async () => {
	game    = await open_game({ viewport: { width: 960, height: 540 } });
	address = game.page.url();
});
after(async () => {
	friend?.end();
	await game?.close();
});

// Waits for the next picture. A key that is held for exactly one picture moves the choice by one row.
const picture = () => game.page.evaluate(() => new Promise(drawn => requestAnimationFrame(drawn)));
const press = async (...keys) => {
	for (const key of keys) {
		await game.page.keyboard.down(key);
		await picture();
		await game.page.keyboard.up(key);
		await picture();
	}
};

const wait = seconds => new Promise(done => setTimeout(done, 1000 * seconds));

// Does what browsers do to a hidden tab: no more pictures, and timers that hardly run.
async function stay_hidden() {
	await game.page.evaluate(() => {
		globalThis.requestAnimationFrame = () => 0;
		Object.defineProperty(document, "hidden", { value: true });
		Object.defineProperty(document, "visibilityState", { value: "hidden" });
		document.dispatchEvent(new Event("visibilitychange"));
	});
	// The last picture may have taken long on this machine, and a player who is silent for 6 s counts as gone. So this waits
	// until the friend surely sees us again.
	await wait(2);
	await game.until(friend.sees_us, "nobody is in the room");
	const before = friend.heard.length;
	await wait(10);
	assert.deepEqual(friend.heard.slice(before).filter(line => /^[-!]/.test(line)), []);
	assert.deepEqual(game.complaints, []);
}

test("a browser opens a room by the menu, and a desktop game comes", async () => {
	await game.until(() => game.file("names.json"), "nobody came into the village", () => press("Enter"));
	let code, one_more = true;  // true: presses Escape once more, because a villager may be talking
	game.page.on("websocket", socket => code = socket.url().match(/room\/(\w+)\?role=host/)?.[1]);
	await game.until(() => code, "no room was opened", async () => {
		if ((one_more = !one_more)) await press("Escape");
		await press("Escape", "ArrowDown", "ArrowDown", "ArrowRight", "ArrowRight", "Enter");  // 메뉴, 같이 놀기
		await press("ArrowDown", "Enter");                                                     // 인터넷 방 만들기
	});
	friend = await call_friend(address, code, "guest");
	await game.until(friend.sees_us, "the desktop game sees nobody");
	assert.deepEqual(game.complaints, []);
});

test("a hidden tab stays the host", stay_hidden);

test("a link leads into the room of a desktop game", async () => {
	friend.end();
	friend = await call_friend(address);
	await game.page.goto(address + "?code=" + friend.code);  // the page may go on with the saved character before this test looks at it
	await game.until(friend.sees_us, "nobody came into the room", () => press("Enter"));
	assert.deepEqual(game.complaints, []);
});

test("a hidden tab stays in the room", stay_hidden);
