// Starts the built game as a player does, on a display of its own, and looks at what the window shows.
import assert from "node:assert";
import { spawn } from "node:child_process";
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import test from "node:test";
import { colours } from "../browser/colours.mjs";

const PATIENCE = 120_000;  // ms

// Xvfb keeps its screen in a file: a header of big-endian numbers, a table of colours, then the pixels.
function screen(folder) {
	const file = folder + "/Xvfb_screen0";
	if (!existsSync(file)) return Buffer.alloc(0);
	const all = readFileSync(file);
	return all.subarray(all.readUInt32BE(0) + all.readUInt32BE(76) * 12);
}

test("the game opens a window and shows its title there", async () => {
	const folder = mkdtempSync(tmpdir() + "/morakan-");
	writeFileSync(folder + "/settings.json", '{"asked": true}');  // not the first start: no question before the title
	const game = spawn("xvfb-run", ["-a", "-s", `-screen 0 960x540x24 -fbdir ${folder}`, "build/morakan", "--user", folder],
		{ detached: true, stdio: ["ignore", "ignore", "pipe"] });
	let said = "", over = false;
	game.stderr.on("data", text => said += text);
	game.on("exit", () => over = true);
	try {
		for (const end = Date.now() + PATIENCE; colours(screen(folder)) < 30;) {
			assert(!over, "the game ended: " + said.slice(-2000));
			assert(Date.now() < end, "no title in the window: " + said.slice(-2000));
			await new Promise(done => setTimeout(done, 500));
		}
	} finally {
		if (!over) process.kill(-game.pid);
		rmSync(folder, { recursive: true, force: true });
	}
});
