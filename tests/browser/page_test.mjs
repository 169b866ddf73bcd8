// Opens the built page in a headless Chromium and looks at it: node --test tests/browser/
import assert from "node:assert";
import { spawn } from "node:child_process";
import { once } from "node:events";
import { writeFileSync } from "node:fs";
import test, { after, before } from "node:test";
import { chromium } from "playwright-core";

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

// How many clearly different colours cover at least a fiftieth of the page each.
async function colours() {
	const picture = await page.screenshot({ timeout: PATIENCE });
	writeFileSync(PICTURE, picture);
	return page.evaluate(async png => {
		const image = await createImageBitmap(await (await fetch("data:image/png;base64," + png)).blob());
		const paper = new OffscreenCanvas(image.width, image.height).getContext("2d");
		paper.drawImage(image, 0, 0);
		const { data } = paper.getImageData(0, 0, image.width, image.height);
		const counts = new Map();
		for (let i = 0; i < data.length; i += 4) {
			const colour = (data[i] >> 5) << 6 | (data[i + 1] >> 5) << 3 | data[i + 2] >> 5;
			counts.set(colour, (counts.get(colour) ?? 0) + 1);
		}
		return [...counts.values()].filter(count => count > data.length / 4 / 50).length;
	}, picture.toString("base64"));
}

async function until(what, sentence) {
	const end = Date.now() + PATIENCE;
	while (!(await what())) {
		assert.deepEqual(complaints, []);
		assert(Date.now() < end, sentence);
		await new Promise(done => setTimeout(done, 500));
	}
}

test("the game draws a picture", async () => {
	await until(async () => await colours() >= 2, "the page stayed empty");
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
