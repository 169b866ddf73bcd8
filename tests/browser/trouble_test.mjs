// Each file of the page fails, and the store, and the graphics device: the player reads what happened and what to do, and the
// sentence stays while it is true. The robots' tab stands in for the game: here only the page counts.
import assert from "node:assert";
import { readFileSync } from "node:fs";
import { createServer } from "node:http";
import test, { after, before } from "node:test";
import { gzipSync } from "node:zlib";
import { open_browser, PATIENCE } from "./open.mjs";

const read = path => readFileSync(new URL("../../" + path, import.meta.url));
// While something is missing, the page loses its patience soon; a sound one isn't hurried, because machines are busy at times.
const HASTE = {
	"": ["20_000", "1500"], "page.js": ["SILENCE = 15_000", "SILENCE = 400", "PATIENCE = 20_000", "PATIENCE = 900"], "files.js": ["PATIENCE = 8000", "PATIENCE = 800"],
};
function hurried(name, text) {
	for (let i = 0; i < HASTE[name]?.length; i += 2) {
		assert(text.includes(HASTE[name][i]), `${name} has no "${HASTE[name][i]}"`);
		text = text.replace(HASTE[name][i], HASTE[name][i + 1]);
	}
	return text;
}
const PARTS = {
	"morakan.js": read("build-web/tab.js"), "morakan.wasm": read("build-web/tab.wasm"), "morakan.data": "nothing",
	"Galmuri11.bdf": read("node_modules/galmuri/dist/Galmuri11.bdf"),
};
const FILES = { ...PARTS };
for (const name of ["", "page.js", "files.js"]) FILES[name] = String(read("src/app/page/" + (name || "index.html")));
for (const [name, part] of Object.entries(PARTS)) FILES[name + ".gz"] = gzipSync(part);
const TYPES = { "": "text/html", js: "text/javascript" };

let browser, server, home, fault = {}, build = 1;
before(async () => {
	server = createServer((request, answer) => {
		const name = request.url.slice(1), how = fault[name], file = Object.keys(fault).length ? hurried(name, FILES[name]) : FILES[name];
		if (how === "missing" || file === undefined) return answer.writeHead(404).end();
		if (how === "another page") return answer.writeHead(200, { "content-type": "text/html" }).end("<p>Who are you?");
		answer.writeHead(200, { "content-type": TYPES[name.split(".").pop()] ?? "application/octet-stream", "content-length": Buffer.byteLength(file), etag: how === "marked anew" ? Math.random() : build });
		if (how === "held back") return setTimeout(() => answer.end(file), 1500);
		if (!how) return answer.end(file);
		if (how === "renewed") fault = { "": "held back" }, build++;
		answer.write(Buffer.from(file).subarray(0, Buffer.byteLength(file) / 2), () => how !== "endless" && answer.destroy());  // else: endless
	});
	await new Promise(done => server.listen(0, "127.0.0.1", done));
	home = `http://localhost:${server.address().port}/`;
	browser = await open_browser();
});
after(async () => {
	await browser?.close();
	server.closeAllConnections();
	server.close();
});

const news = page => page.evaluate(() => document.getElementById("news").innerText);
async function open_page(setup) {
	const context = await browser.newContext({ viewport: { width: 390, height: 700 } });
	context.setDefaultTimeout(PATIENCE);
	const page = await context.newPage();
	if (setup) await page.addInitScript(setup);
	await page.goto(home, { waitUntil: "commit" });
	return page;
}
async function says(page, words) {
	await page.waitForFunction(words => document.getElementById("news").innerText.includes(words), words)
		.catch(async () => assert.fail(`no "${words}" but "${await news(page)}"`));
	await page.waitForTimeout(600);
	assert((await news(page)).includes(words), `"${words}" went by itself`);
	for (const button of await page.locator("#news button").all()) assert((await button.boundingBox()).height >= 44);
}
const begun = page => page.waitForFunction(() => globalThis.Module?.calledRun && !document.getElementById("news").innerText);

test("a page without trouble starts the game", async () => begun(await open_page()));

test("a browser that can't unpack files gets them as they are", async () => {
	await begun(await open_page(() => { delete window.DecompressionStream; }));
});

test("a slow line brings each file in many parts", async () => {
	await begun(await open_page(() => {
		const fetch = window.fetch;
		const cut = { transform(part, to) { for (let at = 0; at < part.length; at += 9999) to.enqueue(part.slice(at, at + 9999)); } };
		window.fetch = async (...what) => {
			const answer = await fetch(...what);
			return new Response(answer.body.pipeThrough(new TransformStream(cut)), answer);
		};
	}));
});

test("a line that breaks for a moment is no trouble", async () => {
	await begun(await open_page(() => {
		const fetch = window.fetch;
		window.fetch = async () => {
			window.fetch = fetch;
			throw new TypeError("Failed to fetch");
		};
	}));
});

test("nor is one that breaks for longer, late on a slow line", async () => {
	await begun(await open_page(() => {
		const fetch = window.fetch, now = performance.now.bind(performance);
		let tries = 0;
		performance.now = () => now() + (tries ? 30_000 : 0);
		window.fetch = async (...what) => {
			if (!what[0].startsWith("morakan.wasm") || tries === 4) return fetch(...what);
			if (tries++) throw new TypeError("Failed to fetch");
			const breaks = { start: to => to.enqueue(new Uint8Array(9)), pull: to => to.error(new TypeError("network error")) };
			return new Response(new ReadableStream(breaks), await fetch(...what));
		};
	}));
});

test("a server that gets a newer game meanwhile sends all parts of it", async () => {
	fault = { "morakan.wasm.gz": "renewed" };
	const page = await open_page(() => addEventListener("pagehide", () => { sessionStorage.mixed = Boolean(Module.calledRun); }));
	await page.waitForNavigation();
	fault = {};
	await begun(page);
	assert.equal(await page.evaluate(() => sessionStorage.mixed), "false");
});

test("a page whose server marks each answer differently doesn't load itself for ever", async () => {
	fault = { "morakan.wasm.gz": "marked anew" };
	await says(await open_page(), "게임을 다 내려받지 못했어요");
	fault = {};
});

test("a network that holds a file back for long", async () => {
	fault = { "morakan.wasm.gz": "held back" };
	await begun(await open_page());
	fault = {};
});

for (const file of ["page.js", "files.js", "morakan.js.gz", "morakan.wasm.gz", "morakan.data.gz", "Galmuri11.bdf.gz"])
	for (const how of ["missing", "another page", "cut off", "endless"])
		test(`${file} is ${how}`, async () => {
			fault = { [file]: how };
			const page = await open_page();
			await says(page, "게임을 다 내려받지 못했어요");
			fault = {};
			await page.click("text=다시 열기");
			await begun(page);
		});

const STORES = {
	"missing": () => Object.defineProperty(window, "indexedDB", { value: undefined }),
	"blocked": () => { IDBFactory.prototype.open = window.BroadcastChannel = function () { throw new DOMException("no", "SecurityError"); }; },
	"silent": () => { IDBFactory.prototype.open = () => ({}); },
};
for (const [how, setup] of Object.entries(STORES))
	test(`the store is ${how}`, async () => {
		fault = { store: how };
		const page = await open_page(setup);
		await says(page, "창을 닫을 때 사라져요");
		fault = {};
		await page.click("text=저장 없이 시작하기");
		await begun(page);
	});

const keep_on = (page, name, text) => page.evaluate(async ([name, text]) => {  // a SafeFile::Kept
	FS.writeFile("/libsdl/" + name, text);
	files.changed("/libsdl/" + name, false);
	while (files.busy()) await new Promise(done => setTimeout(done, 20));
	return files.kept("/libsdl/" + name);
}, [name, text]);

test("a store that comes back loses nothing, and what was made meanwhile joins it", async () => {
	const page = await open_page();
	await begun(page);
	const keep = (name, text) => keep_on(page, name, text);
	assert.equal(await keep("first.json", "1"), 0);

	await page.addInitScript(() => {
		const open = IDBFactory.prototype.open;
		IDBFactory.prototype.open = function (...how) {
			if (!top.healed) throw new DOMException("no", "UnknownError");
			return open.apply(this, how);
		};
	});
	await page.reload();
	await page.click("text=저장 없이 시작하기");
	await begun(page);
	assert.equal(await keep("second.json", "2"), 2, "a closed store keeps nothing");
	await page.evaluate(() => { healed = true; });
	assert.equal(await keep("first.json", "mine"), 3, "what the store holds is not written over unread");
	assert.equal(await keep("third.json", "3"), 0);
	await page.reload();
	await page.click("text=저장 없이 시작하기");
	await page.evaluate(() => { healed = true; });
	await keep("fourth.json", "4");
	assert.deepEqual(await page.evaluate(() => ["first", "second", "third"].map(name => FS.readFile(`/libsdl/${name}.json`, { encoding: "utf8" }))), ["1", "2", "3"]);
});

test("a store that the page can't open again is reached all the same", async () => {
	const page = await open_page(() => {
		const open = IDBFactory.prototype.open;
		IDBFactory.prototype.open = function (...how) { return globalThis.asked = open.apply(this, how); };
	});
	await begun(page);
	await page.evaluate(() => {
		IDBFactory.prototype.open = () => { throw new DOMException("lost", "UnknownError"); };
		asked.result.close();
		asked.result.dispatchEvent(new Event("close"));
	});
	assert.equal(await keep_on(page, "a.json", "1"), 0);
});

test("when the browser has emptied its store, the files come back, but none that was deleted", async () => {
	const page = await open_page();
	await begun(page);
	for (const name of ["a.json", "b.json"]) assert.equal(await keep_on(page, name, "1"), 0);
	await page.evaluate(async () => {
		FS.unlink("/libsdl/b.json");
		files.changed("/libsdl/b.json", false);
		while (files.busy()) await new Promise(done => setTimeout(done, 20));
	});
	const browser = await page.context().newCDPSession(page);
	const empty = () => browser.send("Storage.clearDataForOrigin", { origin: new URL(home).origin, storageTypes: "indexeddb" });
	await empty();
	assert.equal(await keep_on(page, "a.json", "2"), 0, "an open page saves as ever");
	await empty();
	await page.evaluate(() => addEventListener("pagehide", () => {
		FS.writeFile("/libsdl/a.json", "last words");
		files.changed("/libsdl/a.json", false);
	}));
	for (const visit of ["first", "second"]) {
		await page.reload();
		await begun(page);
		assert.deepEqual(await page.evaluate(() => FS.readdir("/libsdl").filter(name => name.endsWith(".json"))), ["a.json"], visit);
		await page.waitForFunction(() => !files.busy());
	}
});

test("a page that the browser keeps for \"back\" leaves the store to others", async () => {
	const page = await open_page(() => {
		const begin = IDBDatabase.prototype.transaction;
		IDBDatabase.prototype.transaction = function (...how) { return globalThis.last = begin.apply(this, how); };
	});
	await begun(page);
	assert.deepEqual(await page.evaluate(async () => {
		const save = text => {
			FS.writeFile("/libsdl/a.json", text);
			files.changed("/libsdl/a.json", false);
		};
		const before = last;
		save("1");
		while (last === before) await null;
		const ended = new Promise(done => { last.onabort = last.oncomplete = done; });
		dispatchEvent(new PageTransitionEvent("pagehide", { persisted: true }));
		save("2");
		await ended;
		const then = last;
		await new Promise(done => setTimeout(done, 300));
		const quiet = then === last, kept = files.kept("/libsdl/a.json");
		dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }));
		while (files.busy()) await new Promise(done => setTimeout(done, 20));
		return [quiet, kept, files.kept("/libsdl/a.json")];
	}), [true, 1, 0]);
});

test("a full store says so", async () => {
	const page = await open_page(() => {
		const put = IDBObjectStore.prototype.put;
		IDBObjectStore.prototype.put = function (...how) {
			if (top.full) throw new DOMException("full", "QuotaExceededError");
			return put.apply(this, how);
		};
	});
	await begun(page);
	await page.evaluate(() => { globalThis.full = true; });
	assert.equal(await keep_on(page, "a.json", "1"), 2);
});

const SMALL_STORES = {
	"missing": () => Object.defineProperty(window, "localStorage", { get() { throw new DOMException("no", "SecurityError"); } }),
	"full": () => { Storage.prototype.setItem = () => { throw new DOMException("full", "QuotaExceededError"); }; },
	"spoiled": () => { localStorage["left /libsdl/a.json"] = "{}"; localStorage["left /libsdl/b.json"] = "{"; },
};
for (const [how, setup] of Object.entries(SMALL_STORES))
	test(`localStorage is ${how}, and the game saves all the same`, async () => {
		const page = await open_page(setup);
		await begun(page);
		assert.equal(await keep_on(page, "a.json", "1"), 0);
		await page.reload();
		await begun(page);
		assert.equal(await page.evaluate(() => FS.readFile("/libsdl/a.json", { encoding: "utf8" })), "1");
	});

test("a game that has crashed keeps nothing more", async () => {
	const page = await open_page();
	await begun(page);
	const plays_and_saves = () => page.evaluate(() => {
		for (let i = 0; i < 20; i++) Module._act();
		return files.busy();
	});
	await page.evaluate(() => {
		Module.told = [];
		Module._begin(1);
	});
	assert(await plays_and_saves());
	await page.waitForFunction(() => !files.busy());
	await page.evaluate(() => { dispatchEvent(new ErrorEvent("error", { error: new WebAssembly.RuntimeError("a test") })); });
	assert(!await plays_and_saves());
	await says(page, "갑자기 멈췄어요");
});

test("F11 and a mouse's side buttons don't disturb the game", async () => {
	const page = await open_page();
	await begun(page);
	await page.evaluate(() => {
		globalThis.heard = [];
		for (const type of ["keydown", "mousedown"]) document.addEventListener(type, event => heard.push([event.key ?? event.button, event.defaultPrevented]));
	});
	const hand = await page.context().newCDPSession(page);
	for (const key of ["F11", "F10"]) await page.keyboard.press(key);
	for (const type of ["mouseMoved", "mousePressed", "mouseReleased"]) await hand.send("Input.dispatchMouseEvent", { type, button: "back", x: 200, y: 300, clickCount: 1 });
	assert.deepEqual(await page.evaluate(() => heard), [["F10", false], [3, true]]);

	await page.evaluate(() => document.dispatchEvent(new Event("pointerlockchange")));  // plays with a mouse
	await page.evaluate(() => { history.back(); });  // as some browsers do without telling the page of the button
	await page.waitForTimeout(500);
	assert.equal(await page.evaluate(() => history.state), "plays");
});

test("Android's \"back\" is Escape, and only the second one in a row leads away", async () => {
	const page = await open_page(() => Object.defineProperty(navigator, "userAgent", { value: "Android" }));
	await begun(page);
	await page.evaluate(() => {
		globalThis.heard = [];
		addEventListener("keydown", event => heard.push(event.code));
	});
	for (const times of [1, 2]) {
		await page.evaluate(() => {
			canvas.dispatchEvent(new Event("touchend", { bubbles: true }));
			history.back();
		});
		await page.waitForFunction(times => heard.length >= times, times);
	}
	assert.deepEqual(await page.evaluate(() => heard), ["Escape", "Escape"]);
	await page.goBack();
	assert.equal(page.url(), "about:blank");
});

test("a browser without WebGL 2", async () => {
	const page = await open_page(() => {
		const get = HTMLCanvasElement.prototype.getContext;
		HTMLCanvasElement.prototype.getContext = function (kind, ...how) { return kind === "webgl2" ? null : get.call(this, kind, ...how); };
	});
	await says(page, "WebGL 2");
});

test("a graphics device that goes opens the page anew, but not again and again", async () => {
	const page = await open_page();
	await begun(page);
	const lose = () => page.evaluate(() => { canvas.dispatchEvent(new Event("webglcontextlost")); });
	await Promise.all([page.waitForNavigation(), lose()]);
	await begun(page);
	await lose();
	await says(page, "자꾸 꺼져요");
});
