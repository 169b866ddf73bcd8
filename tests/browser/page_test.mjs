// Opens the built page in a headless Chromium and looks at it: node --test tests/browser/*_test.mjs
import assert from "node:assert";
import { spawn } from "node:child_process";
import { once } from "node:events";
import { writeFileSync } from "node:fs";
import test, { after, before } from "node:test";
import { chromium } from "playwright-core";
import { colours } from "./colours.mjs";

const SITE = new URL("../../build-web/site/", import.meta.url).pathname;
const PICTURE = new URL("../../build-web/page.png", import.meta.url).pathname;  // for people
const PATIENCE = 120_000;  // ms; the browser draws without a graphics card

let server, browser, page, address;
const complaints = [];

before(async () => {
	server = spawn("python3", ["-u", "-m", "http.server", "--bind", "127.0.0.1", "--directory", SITE, "0"],
		{ stdio: ["ignore", "pipe", "ignore"] });
	const [line] = await once(server.stdout, "data");
	address = String(line).match(/http:\S+\//)[0];
	browser = await chromium.launch({
		executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium",
		args: ["--use-gl=angle", "--use-angle=swiftshader", "--enable-unsafe-swiftshader", "--disable-quic", "--no-first-run",
			"--disable-background-networking", "--disable-component-update", "--disable-sync"],
	});
	page = await browser.newPage({ viewport: { width: 960, height: 540 } });
	page.on("pageerror", error => complaints.push(String(error)));
	page.on("crash", () => complaints.push("the page crashed"));
	page.on("console", message => message.type() === "error" && complaints.push(message.text()));
	await page.goto(address);
});

after(async () => {
	await browser?.close();
	server?.kill();
});

async function colours_shown() {
	const picture = await page.screenshot({ timeout: PATIENCE });
	writeFileSync(PICTURE, picture);
	return page.evaluate(async ([png, colours]) => {
		const image = await createImageBitmap(await (await fetch("data:image/png;base64," + png)).blob());
		const paper = new OffscreenCanvas(image.width, image.height).getContext("2d");
		paper.drawImage(image, 0, 0);
		return eval(`(${colours})`)(paper.getImageData(0, 0, image.width, image.height).data);
	}, [picture.toString("base64"), String(colours)]);
}

async function until(what, sentence) {
	const end = Date.now() + PATIENCE;
	while (!(await what())) {
		assert.deepEqual(complaints, []);
		assert(Date.now() < end, sentence);
		await new Promise(done => setTimeout(done, 500));
	}
}

test("the game starts, and Enter leads to the village", async () => {
	await until(async () => {
		if (await colours_shown() > 80) return true;
		await page.keyboard.press("Enter", { delay: 200 });  // first the computer's controls, then a new character
	}, "the village never showed");
	assert.deepEqual(complaints, []);
});

test("what the player saved is there after the page is opened again", async () => {
	await page.evaluate(() => {
		FS.writeFile("/libsdl/kept", "모라칸");
		keep_files();
	});
	await until(() => page.evaluate(() => !keeping), "the file was never kept");
	await page.reload();
	await until(() => page.evaluate(() => globalThis.Module?.calledRun), "the game did not start again");
	assert.equal(await page.evaluate(() => FS.readFile("/libsdl/kept", { encoding: "utf8" })), "모라칸");
});
