// The game open in many tabs at once, which come and go: no character is lost that was ever reported as saved. Nor when the browser
// empties its store meanwhile, as on a full device, or takes it away from a page, as Safari does in the background.
// TABS_ACTS=10000 lets the robots do more. They play without a picture; the files and all that writes them are the game's.
import assert from "node:assert";
import { readFileSync } from "node:fs";
import test from "node:test";
import { open_browser, PATIENCE } from "./open.mjs";

const ACTS = Number(process.env.TABS_ACTS ?? 600), TABS = 5;
const HOME = "http://localhost:9/";
const FILES = {
	"": `<script src="files.js"></script><script>
		var Module = { files, told: [], lost: [], onRuntimeInitialized() { Module.ready = true; }, preRun: [() => {
			FS.mkdir(files.FOLDER);
			addRunDependency("files");
			const read = () => files.read().then(() => removeRunDependency("files"), read);  // as players try again
			read();
		}] };</script><script src="tab.js"></script>`,
	"files.js": readFileSync(new URL("../../src/app/page/files.js", import.meta.url)),
	"tab.js": readFileSync(new URL("../../build-web/tab.js", import.meta.url)),
	"tab.wasm": readFileSync(new URL("../../build-web/tab.wasm", import.meta.url)),
};
const TYPES = { js: "text/javascript", wasm: "application/wasm" };

let seed = 20;
const random = below => (seed = (seed * 48271) % 2147483647) % below;

// Runs in each frame of a page. What `lose_store` takes away, only a new frame can reach again.
function watch_store() {
	const { open } = IDBFactory.prototype;
	IDBFactory.prototype.open = function (...how) {
		const request = open.apply(this, how);
		request.addEventListener("success", () => {
			top.lose_store = () => {
				IDBFactory.prototype.open = () => { throw new DOMException("lost", "UnknownError"); };
				request.result.close();
				request.result.dispatchEvent(new Event("close"));
			};
		});
		return request;
	};
}

async function with_tabs(play) {
	const browser = await open_browser();
	try {
		const context = await browser.newContext();
		context.setDefaultTimeout(PATIENCE);
		await context.route("**/*", route => {
			const name = new URL(route.request().url()).pathname.slice(1);
			route.fulfill(FILES[name] ? { body: FILES[name], contentType: TYPES[name.split(".")[1]] ?? "text/html" } : { status: 404 });
		});
		await context.addInitScript(watch_store);
		const hand = await context.newCDPSession(await context.newPage());
		await play(context, () => hand.send("Storage.clearDataForOrigin", { origin: new URL(HOME).origin, storageTypes: "indexeddb" }));
	} finally {
		await browser.close();
	}
}

async function open_tab(context, setup) {
	const tab = await context.newPage();
	if (setup) await tab.addInitScript(setup);
	tab.on("pageerror", error => assert.fail(String(error)));
	await tab.goto(HOME);
	await tab.waitForFunction(() => Module.ready);
	return tab;
}

// As players do, so that the page hears of it.
const close = tab => Promise.all([tab.waitForEvent("close"), tab.close({ runBeforeUnload: true })]);

// Does a few deeds. Each is reported only after the browser's store has answered, and must then be true for ever.
const play = (tab, acts) => tab.evaluate(async acts => {
	for (let i = 0; i < acts; i++) {
		Module._act();
		do {
			await new Promise(done => setTimeout(done));
			Module._tick();
		} while (files.busy());
		Module._tick();
	}
	return Module.told.splice(0);
}, acts);

// A page that is being closed hears no answer of the browser's store. `meanwhile`: what another tab did with the file, of which
// the closing one never heard.
const ENDS = [
	{ meanwhile: "nothing", then: "last words" },
	{ meanwhile: "played on", then: "newer" },
	{ meanwhile: "deleted", then: null },
];
test("what a tab saves while it closes is there for all others, unless that is older than what they have", () => with_tabs(async (context, empty_store) => {
	const act = (tab, what, text) => tab.evaluate(async ([what, text]) => {
		const FILE = "/libsdl/a.json";
		const save = text => {
			text === null ? FS.unlink(FILE) : FS.writeFile(FILE, text);
			files.changed(FILE, false);
		};
		if (what === "read") return FS.analyzePath(FILE).exists ? FS.readFile(FILE, { encoding: "utf8" }) : null;
		if (what === "save at the end") return addEventListener("pagehide", () => save(text));
		save(text);
		while (files.busy()) await new Promise(done => setTimeout(done, 20));
	}, [what, text]);
	const until = async (tab, text) => {
		for (const end = Date.now() + PATIENCE; await act(tab, "read") !== text && Date.now() < end;) await tab.waitForTimeout(50);
		assert.equal(await act(tab, "read"), text);
	};

	const other = await open_tab(context);
	for (const emptied of [false, true]) for (const { meanwhile, then } of ENDS) {
		await act(other, "save", "first");
		const tab = await open_tab(context, () => {  // deaf to other tabs
			delete window.BroadcastChannel;
			addEventListener("storage", event => event.stopImmediatePropagation());
		});
		await act(tab, "save at the end", "last words");
		if (meanwhile !== "nothing") await act(other, "save", then);
		await close(tab);
		if (emptied) await empty_store();
		const next = await open_tab(context);
		assert.equal(await act(next, "read"), then, `another tab has ${meanwhile}${emptied ? ", and the store was emptied" : ""}`);
		await next.close();
		await until(other, then);
	}
}));

test("no character is lost that was saved in one of many tabs", () => with_tabs(async (context, empty_store) => {
	const told = [];
	let done = 0;
	await Promise.all(Array.from({ length: TABS }, async (_, at) => {
		while (done < ACTS) {
			const tab = await open_tab(context);
			await tab.evaluate(seed => Module._begin(seed), at + 100 * done);
			for (let rounds = 1 + random(6); rounds > 0; rounds--) {
				const acts = 1 + random(20);
				if (!random(3)) setTimeout(empty_store, random(200));
				if (!random(3)) await tab.evaluate(wait => { setTimeout(() => lose_store(), wait); }, random(200));
				told.push(...await play(tab, acts));
				done += acts;
			}
			if (random(2)) told.push(...await tab.evaluate(() => {  // closes the tab while it is doing something
				Module._act();
				return Module.told.splice(0);
			}));
			if (random(2)) await tab.evaluate(() => addEventListener("pagehide", () => {  // which does something at the very end, too
				Module._act();
				localStorage.setItem("told " + Math.random(), JSON.stringify(Module.told));
			}));
			await close(tab);
		}
	}));

	await empty_store();
	const last = await open_tab(context);
	told.push(...await last.evaluate(() => Object.keys(localStorage).filter(key => key.startsWith("told ")).flatMap(key => JSON.parse(localStorage[key]))));
	await last.close();

	// At the end there must be characters that live and some that were deleted. Until then the robots go on.
	for (let more = 0, enough = false; !enough; more++) {
		assert(more < 50, "the robots did too little");
		const tab = await open_tab(context);
		const [lost, alive] = await tab.evaluate(told => {
			for (const line of told) Module.ccall("hear", null, ["string", "number", "number"], line);
			const alive = Module._count();
			return [Module.lost, alive];
		}, told);
		assert.deepEqual(lost, []);
		enough = alive > 0 && told.some(([what]) => what === "deleted");
		if (!enough) {
			await tab.evaluate(seed => Module._begin(seed), 7000 + more);
			told.push(...await play(tab, 5));
		}
		await tab.close();
	}
}));
