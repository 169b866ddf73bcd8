// How much a first visit fetches over a line with 10 Mbit/s and 50 ms, and how long it takes until the program runs: the
// middle one of seven, then all. node tests/browser/first_visit.mjs [VISITS]
import { open_browser, serve_site } from "./open.mjs";

const LINE = { offline: false, latency: 50, downloadThroughput: 10e6 / 8, uploadThroughput: 10e6 / 8 };  // ms, bytes/s

async function visit(browser, address) {
	const context = await browser.newContext({ viewport: { width: 1280, height: 720 } });  // with nothing in its cache
	const page = await context.newPage(), line = await context.newCDPSession(page);
	await line.send("Network.enable");
	await line.send("Network.emulateNetworkConditions", LINE);
	let bytes = 0;
	line.on("Network.loadingFinished", file => { bytes += file.encodedDataLength; });

	const begun = performance.now();
	await page.goto(address, { waitUntil: "commit" });
	await page.waitForFunction(() => window.Module?.calledRun, null, { polling: 50 });
	const seconds = (performance.now() - begun) / 1000;
	await context.close();
	return { MB: bytes / 1e6, seconds };
}

const { address, end } = await serve_site(), browser = await open_browser(), visits = [];
for (let left = Number(process.argv[2] ?? 7); left > 0; left--) visits.push(await visit(browser, address));
for (const what of ["MB", "seconds"]) {
	const all = visits.map(one => one[what]).sort((a, b) => a - b).map(number => number.toFixed(2));
	console.log(`${all[all.length >> 1]} ${what} (${all.join(" ")})`);
}
await browser.close();
end();
