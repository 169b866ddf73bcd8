// Keyboard and mouse in a browser: node --test tests/browser/*_test.mjs
import assert from "node:assert";
import { readdirSync, readFileSync } from "node:fs";
import test, { after, before } from "node:test";
import { open_game, SITE } from "./open.mjs";

let game;
before(async () => { game = await open_game({ viewport: { width: 960, height: 540 } }); });
after(() => game?.close());

// Enter alone leads through the question about the device, the title, the page with a suggested name and the page with
// the controls.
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

// The game hides its arrow while one plays, and shows it in the menu.
test("Escape closes the menu, though the browser then refuses the pointer", async () => {
	await game.page.evaluate(() => { canvas.requestPointerLock = () => document.dispatchEvent(new Event("pointerlockerror")); });
	const arrow = () => game.page.evaluate(() => canvas.style.cursor !== "none");
	const frames = count => game.page.evaluate(async count => { while (count--) await new Promise(requestAnimationFrame); }, count);
	await game.until(async () => !await arrow(), "something stays open", () => game.page.keyboard.press("Escape", { delay: 100 }));
	for (const opens of [true, false]) {
		await game.page.keyboard.down("Escape");
		await frames(5);
		await game.page.keyboard.up("Escape");  // the game may ask for the pointer again while the key goes up
		await frames(5);
		assert.equal(await arrow(), opens);
	}
});

test("a mouse that seems to leap doesn't turn the view, but after a slow frame a hand may have come as far", async () => {
	assert.deepEqual(await game.page.evaluate(() => {
		const heard = [], begin = performance.now();
		Object.defineProperty(document, "pointerLockElement", { value: canvas, configurable: true });
		canvas.addEventListener("mousemove", event => heard.push(event.movementX));
		for (const [ms, movementX] of [[0, 30], [16, -480], [32, 200], [132, 480]])
			canvas.dispatchEvent(Object.defineProperty(new MouseEvent("mousemove", { movementX }), "timeStamp", { value: begin + ms }));
		delete document.pointerLockElement;
		return heard;
	}), [30, 200, 480]);
});

test("the download has less than 5 MB", () => {
	const files = readdirSync(SITE), fetched = files.filter(name => !files.includes(name + ".gz"));  // when a file is there packed and unpacked, browsers fetch the packed one
	const sizes = fetched.map(name => [name, readFileSync(SITE + name).length]);
	assert(sizes.reduce((sum, [, size]) => sum + size, 0) < 5e6, JSON.stringify(sizes));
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
	const saved = () => game.page.evaluate(() => {  // when; a slow browser has also saved after the last frame, so the text may stay the same
		const path = "/libsdl/morakan/saves/slot1.json";
		return FS.analyzePath(path).exists ? FS.stat(path).mtime.getTime() : 0;
	});
	await game.page.evaluate(() => new Promise(done => {  // lets two more frames run, and then none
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
