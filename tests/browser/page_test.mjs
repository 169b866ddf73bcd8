// Keyboard and mouse in a browser: node --test tests/browser/*_test.mjs
import assert from "node:assert";
import { readdirSync, readFileSync } from "node:fs";
import test, { after, before } from "node:test";
import { gzipSync } from "node:zlib";
import { open_game, SITE } from "./open.mjs";

let game;
before(async () => { game = await open_game({ viewport: { width: 960, height: 540 } }); });
after(() => game?.close());

// Past the computer's controls, the title, a proposed name and the controls page.
test("the game starts, and Enter leads to the village", async () => {
	await game.until(() => game.file("names.json"), "nobody came into the village", () => game.page.keyboard.press("Enter", { delay: 200 }));
	await game.until(async () => await game.colours() > 80, "the village never showed");
	assert.deepEqual(game.complaints, []);
});

test("the game's keys do nothing else in the browser", async () => {
	const KEYS = ["F1", "F3", "F5", "F7", "F12", "Tab"];  // F5 saves, and would load the page anew
	await game.page.evaluate(() => {
		globalThis.left_over = [];
		addEventListener("keydown", event => event.defaultPrevented || left_over.push(event.key));
	});
	for (const key of KEYS) await game.page.keyboard.press(key, { delay: 100 });
	assert.deepEqual(await game.page.evaluate(() => left_over), []);
});

test("the download has less than 6 MB", () => {
	const loaded = readdirSync(SITE).filter(name => !name.endsWith(".gz"));  // the packed copies are for servers that don't pack
	const sizes  = loaded.map(name => [name, gzipSync(readFileSync(SITE + name)).length]);
	assert(sizes.reduce((sum, [, size]) => sum + size, 0) < 6e6, JSON.stringify(sizes));
});

test("a photo is kept in the browser's store", async () => {
	const photos = () => game.page.evaluate(async () => {
		const done = request => new Promise(answer => { request.onsuccess = () => answer(request.result); });
		const shelf = (await done(indexedDB.open("/libsdl"))).transaction("FILE_DATA").objectStore("FILE_DATA");
		return (await done(shelf.getAllKeys())).filter(path => path.endsWith(".jpg")).length;
	});
	await game.until(photos, "no photo was kept", () => game.page.keyboard.press("F12", { delay: 100 }));
	assert.deepEqual(game.complaints, []);
});

test("a page that is hidden saves at once, though it gets no more frames", async () => {
	const saved = async () => (await game.file("slot1.json"))?.state.clock ?? 0;
	await game.page.evaluate(() => new Promise(done => {  // two frames after the last save, then none
		const next_frame = requestAnimationFrame;
		let left = 2;
		globalThis.requestAnimationFrame = frame => left-- > 0 ? next_frame(frame) : done();
	}));
	const before = await saved();
	await game.page.evaluate(() => {
		Object.defineProperty(document, "hidden", { value: true });
		document.dispatchEvent(new Event("visibilitychange"));
	});
	assert(await saved() > before, "nothing new was saved");
	await game.until(game.kept, "the browser never kept it");
	assert.deepEqual(game.complaints, []);
});
