// Fingers on a phone: from the first start into the village, and back to it after the page was opened again.
import assert from "node:assert";
import test, { after, before } from "node:test";
import { open_game } from "./open.mjs";

let game;
before(async () => { game = await open_game({ viewport: { width: 844, height: 390 }, deviceScaleFactor: 1, hasTouch: true, isMobile: true }); });
after(() => game?.close());

const tap = y => game.page.touchscreen.tap(422, y);  // all that matters stands in the middle
const PHONE = 190, NEW = 157, THIS_NAME = 187, UNDERSTOOD = 262, FIRST_ROW = 180;

test("a phone leads into the village, and back to it", async () => {
	await game.until(game.writing, "no page for the name", async () => {
		await tap(PHONE);
		await tap(NEW);
	});
	await game.page.keyboard.type("가람");
	const keyboard = await game.page.context().newCDPSession(game.page);
	await keyboard.send("Input.imeSetComposition", { text: "별", selectionStart: 1, selectionEnd: 1 });  // never settled
	await game.until(async () => !await game.writing(), "the name was not taken", () => tap(THIS_NAME));
	await game.until(() => game.file("names.json"), "nobody came into the village", () => tap(UNDERSTOOD));
	assert.deepEqual(await game.file("names.json"), ["가람별"]);
	await game.until(game.kept, "the character was never kept");

	const { state } = await game.file("slot1.json");
	await game.page.reload();
	await game.until(async () => (await game.file("slot1.json"))?.state.clock > state.clock + 5, "nobody played on", () => tap(FIRST_ROW));
	assert.deepEqual((await game.file("slot1.json")).state.place.slice(0, 3).map(Math.round), state.place.slice(0, 3).map(Math.round));
	assert.deepEqual(game.complaints, []);
});
