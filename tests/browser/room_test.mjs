// A friend's link: the browser joins a desktop game by it, and stays when its tab is hidden.
import assert from "node:assert";
import { spawn } from "node:child_process";
import { createInterface } from "node:readline";
import test, { after, before } from "node:test";
import { open_game } from "./open.mjs";

const HOST = new URL("../../build/host", import.meta.url).pathname;  // tests/app/host_main.cpp
const heard = [];
let host, game;

before(async () => {
	game = await open_game({ viewport: { width: 960, height: 540 } }, async address => {
		host = spawn(HOST, { stdio: ["ignore", "pipe", "inherit"], env: { ...process.env, DURUNG_RELAY: address.replace("http", "ws") } });
		const lines = createInterface({ input: host.stdout });
		lines.on("line", line => heard.push(line));
		const code = await new Promise(done => lines.once("line", done));
		return "?code=" + code;
	});
});
after(async () => {
	host?.kill();
	await game?.close();
});

test("a link leads into the room of a desktop game", async () => {
	const came = async () => await game.file("names.json") && heard.some(line => line.startsWith("+"));
	await game.until(came, "nobody came into the room", () => game.page.keyboard.press("Enter", { delay: 200 }));
	assert.deepEqual(game.complaints, []);
});

test("a hidden tab stays in the room", async () => {
	// A picture may take long here, and who is silent for 6 s is gone until the next one.
	await game.until(() => heard.findLast(line => /^[-+]/.test(line))[0] === "+", "nobody is in the room");
	heard.length = 0;
	await game.page.evaluate(() => {
		globalThis.requestAnimationFrame = () => 0;  // as browsers do
		Object.defineProperty(document, "hidden", { value: true });
		Object.defineProperty(document, "visibilityState", { value: "hidden" });
		document.dispatchEvent(new Event("visibilitychange"));
	});
	await new Promise(done => setTimeout(done, 10_000));
	assert.deepEqual(heard.filter(line => /^[-!]/.test(line)), []);
	assert.deepEqual(game.complaints, []);
});
