// The built page in a headless Chromium, with hands to press and eyes for the files that the game keeps.
import assert from "node:assert";
import { spawn } from "node:child_process";
import { once } from "node:events";
import { writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { chromium } from "playwright-core";
import { colours } from "./colours.mjs";

export const SITE = fileURLToPath(new URL("../../build-web/site/", import.meta.url));
const RELAY = fileURLToPath(new URL("../../build/relay", import.meta.url));
const PICTURE = fileURLToPath(new URL("../../build-web/page.png", import.meta.url));  // for people
export const PATIENCE = 300_000;  // ms; the browser draws without a graphics card, perhaps on a busy machine

export const open_browser = () => chromium.launch({
	executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium",
	timeout: PATIENCE,
	args: ["--use-gl=angle", "--use-angle=swiftshader", "--enable-unsafe-swiftshader", "--disable-quic", "--no-first-run",
		"--disable-background-networking", "--disable-component-update", "--disable-sync"],
});

// The game's own server, with the built page.
export async function serve_site() {
	const server = spawn(RELAY, ["--port", "0", "--only-here", "yes", "--site", SITE], { stdio: ["ignore", "pipe", "ignore"] });
	const [line] = await once(server.stdout, "data");
	return { address: String(line).match(/http:\S+\//)[0], end: () => server.kill() };
}

// `invite` is asked for what follows the page's address, when its server is up.
export async function open_game(device, invite = async () => "") {
	const { address, end } = await serve_site();
	const complaints = [];
	let browser, page;
	const close = async () => {
		await browser?.close();
		end();
	};
	try {
		browser = await open_browser();
		const context = await browser.newContext(device);
		context.setDefaultTimeout(PATIENCE);
		page = await context.newPage();
		page.on("pageerror", error => complaints.push(String(error)));
		page.on("crash", () => complaints.push("the page crashed"));
		page.on("console", message => {
			const icon = message.location().url.endsWith("/favicon.ico");  // browsers ask for one where a page names none: a picture opened by itself
			if (message.type() === "error" && !icon) complaints.push(message.text());
		});
		await page.goto(address + await invite(address));
	} catch (error) {
		await close();  // without this the server and the browser would keep the test from ending
		throw error;
	}

	return {
		page, complaints, close,
		// Calls `otherwise` again and again until `what` is true.
		async until(what, sentence, otherwise = () => {}) {
			for (const end = Date.now() + PATIENCE; !(await what());) {
				assert.deepEqual(complaints, []);
				assert(Date.now() < end, sentence);
				await otherwise();
				await new Promise(done => setTimeout(done, 500));
			}
		},
		// A file from the user folder, parsed; null when there is none.
		file: name => page.evaluate(name => {
			const find = folder => FS.readdir(folder).filter(entry => entry[0] !== ".").map(entry => folder + "/" + entry)
				.flatMap(path => FS.isDir(FS.stat(path).mode) ? find(path) : [path]);
			const path = globalThis.Module?.calledRun && find("/libsdl").find(path => path.endsWith("/" + name));
			return path ? JSON.parse(FS.readFile(path, { encoding: "utf8" })) : null;
		}, name),
		async colours() {  // on the page now
			const picture = await page.screenshot();
			writeFileSync(PICTURE, picture);
			return page.evaluate(async ([png, colours]) => {
				const image = await createImageBitmap(await (await fetch("data:image/png;base64," + png)).blob());
				const paper = new OffscreenCanvas(image.width, image.height).getContext("2d");
				paper.drawImage(image, 0, 0);
				return eval(`(${colours})`)(paper.getImageData(0, 0, image.width, image.height).data);
			}, [picture.toString("base64"), String(colours)]);
		},
		writing: () => page.evaluate(() => Boolean(globalThis.Module?.writing?.wanted)),  // a text field is open
		kept: () => page.evaluate(() => !files.busy()),
	};
}
