// How long a first visit takes over a line with 10 Mbit/s and 50 ms: node tests/browser/first_visit.mjs [VISITS]
import { open_browser, serve_site } from "./open.mjs";

const LINE = { offline: false, latency: 50, downloadThroughput: 10e6 / 8, uploadThroughput: 10e6 / 8 };  // ms, bytes/s
const visits = Number(process.argv[2] ?? 7);

const { address, end } = await serve_site();
const browser = await open_browser();
const middle = numbers => numbers.toSorted((a, b) => a - b)[numbers.length >> 1];

async function visit() {
	const context = await browser.newContext({ viewport: { width: 1280, height: 720 } });  // with nothing in its cache
	const page = await context.newPage(), line = await context.newCDPSession(page);
	await line.send("Network.enable");
	await line.send("Network.emulateNetworkConditions", LINE);
	let bytes = 0;
	line.on("Network.loadingFinished", file => bytes += file.encodedDataLength);

	const begun = performance.now(), since = () => (performance.now() - begun) / 1000;
	await page.goto(address, { waitUntil: "commit" });
	await page.waitForFunction(() => window.Module?.calledRun, null, { polling: 50 });
	const runs = since(), fetched = bytes / 1e6;
	await page.waitForTimeout(10);
	await context.close();
	return { fetched, runs };
}

const all = [];
for (let i = 0; i < visits; i++) all.push(await visit());
for (const what of Object.keys(all[0])) console.log(what, middle(all.map(one => one[what])).toFixed(2), all.map(one => one[what].toFixed(2)).join(" "));
await browser.close();
end();
