// Fingers on a phone: by a friend's link into the village, and back to it after the page was opened again.
import assert from "node:assert";
import test, { after, before } from "node:test";
import { call_friend } from "./friend.mjs";
import { open_game } from "./open.mjs";

let game, friend;
before(async () => {
	game = await open_game({ viewport: { width: 844, height: 390 }, deviceScaleFactor: 1, hasTouch: true, isMobile: true }, async address => {
		friend = await call_friend(address);
		return "?code=" + friend.code;
	});
});
after(async () => {
	friend?.end();
	await game?.close();
});

// Taps lower and lower, from `from` to `to`, until `what` is true.
function feel_for(what, sentence, from, to) {
	let y = from;
	return game.until(what, sentence, async () => {
		await game.page.touchscreen.tap(422, y);
		y = y + 20 < to ? y + 20 : from;
	});
}

const below_field = () => game.page.evaluate(() => Math.round(Module.writing.field.getBoundingClientRect().bottom) + 5);

test("a phone leads into the village, and back to it", async () => {
	await feel_for(() => game.file("settings.json"), "nobody asked what one plays with", 185, 186);
	let down = false;  // taps two places in turn: if the first one was tapped twice, the ways to play with friends have opened, and the second leads back from there
	await game.until(game.writing, "no page for the name", () => game.page.touchscreen.tap(422, (down = !down) ? 136 : 300));
	await game.page.keyboard.type("가람");
	const keyboard = await game.page.context().newCDPSession(game.page);
	await keyboard.send("Input.imeSetComposition", { text: "별", selectionStart: 1, selectionEnd: 1 });  // never settled
	await feel_for(async () => !await game.writing(), "the name was not taken", await below_field(), 370);
	await feel_for(() => game.file("names.json"), "nobody came into the village", 40, 370);
	assert.deepEqual(await game.file("names.json"), ["가람별"]);
	await game.until(() => friend.heard.includes("+가람별"), "the friend on the desktop sees nobody");
	await feel_for(() => game.file("slot1.json"), "taps on the chief's words don't lead on", 285, 286);  // the first save comes after the chief's last line
	await game.until(game.kept, "the character was never kept");

	await game.until(game.writing, "no line for the chat", () => game.page.keyboard.press("t"));
	const press = async (key, windowsVirtualKeyCode) => {  // a phone's own keyboard sends no `code`
		for (const type of ["rawKeyDown", "keyUp"]) await keyboard.send("Input.dispatchKeyEvent", { type, key, windowsVirtualKeyCode });
	};
	await game.page.keyboard.type("아니");
	await game.page.keyboard.press("Control+a");  // what is written next replaces it
	await game.page.keyboard.type("안안");
	await press("Backspace", 8);
	await game.page.evaluate(() => {  // an iPhone's keyboard takes its last letter back and writes another one
		for (const letter of ["ㄴ", "녀", "녕"]) {
			if (letter !== "ㄴ") document.execCommand("delete");
			document.execCommand("insertText", false, letter);
		}
	});
	await keyboard.send("Input.imeSetComposition", { text: "하", selectionStart: 1, selectionEnd: 1 });
	await press("Enter", 13);
	await game.until(() => friend.heard.includes("가람별: 안녕하"), `the friend hears ${friend.heard}`);

	const { state } = await game.file("slot1.json");
	await game.page.evaluate(() => new Promise(done => requestAnimationFrame(() => requestAnimationFrame(done))));  // plays on
	await game.page.reload();
	await game.until(async () => await game.colours() >= 30, "no title");
	assert((await game.file("slot1.json")).state.clock > state.clock, "what was played since the last save is lost");
	await feel_for(async () => (await game.file("slot1.json"))?.state.clock > state.clock + 5, "nobody played on", 150, 151);
	assert.deepEqual((await game.file("slot1.json")).state.place.slice(0, 3).map(Math.round), state.place.slice(0, 3).map(Math.round));
	assert.equal(friend.heard.filter(line => line.startsWith("가람별:")).length, 1);
	assert.deepEqual(game.complaints, []);
});

test("fingers buy something", async () => {
	const home = game.page.url().split("?")[0];
	await game.page.goto(home + "appicon.png");  // another page of the same server: so the game doesn't write while the test puts gold into the save
	await game.page.evaluate(async () => {
		const done = request => new Promise(answer => { request.onsuccess = () => answer(request.result); });
		const shelf = (await done(indexedDB.open("/libsdl"))).transaction("FILE_DATA", "readwrite").objectStore("FILE_DATA");
		const path = (await done(shelf.getAllKeys())).find(path => path.endsWith("/slot1.json"));
		const entry = await done(shelf.get(path)), save = JSON.parse(new TextDecoder().decode(entry.contents));
		save.wallet.gold = 5000;
		save.state.place = [-28.3, 1.4, -12.4, 0.88];  // in front of the potion seller
		await done(shelf.put({ ...entry, contents: new TextEncoder().encode(JSON.stringify(save)), mark: Math.random() }, path));  // a new mark, as after each change
	});
	await game.page.goto(home);
	await game.until(async () => await game.colours() >= 30, "no title");
	await game.page.touchscreen.tap(422, 150);

	const PLACES = [[678, 59], [718, 274], [600, 200]];  // closes the wheel of the day, presses [말걸기], and chooses a row of the shop
	let turn = 0;
	await game.until(async () => Object.keys((await game.file("slot1.json"))?.inventory ?? {}).some(id => id.startsWith("seed_")),
		"nothing was bought", () => game.page.touchscreen.tap(...PLACES[turn++ % 3]));
	assert((await game.file("slot1.json")).wallet.gold < 5100);
	assert.deepEqual(game.complaints, []);
});
