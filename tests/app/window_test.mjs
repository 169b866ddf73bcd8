// Starts the built game as a player does, on a display of its own, and looks at what the window shows.
import assert from "node:assert";
import { spawn } from "node:child_process";
import { mkdtempSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import test from "node:test";
import { clear_away, colours_on, TITLE, until } from "./screen.mjs";

test("the game opens a window and shows its title there", async () => {
	const folder = mkdtempSync(tmpdir() + "/morakan-");
	writeFileSync(folder + "/settings.json", '{"asked": true}');  // not the first start: no question before the title
	const game = spawn("xvfb-run", ["-a", "-s", `-screen 0 960x540x24 -fbdir ${folder}`, "build/morakan", "--user", folder, "--network", "here"],
		{ detached: true, stdio: ["ignore", "ignore", "pipe"] });
	let said = "", over = false;
	game.stderr.on("data", text => said += text);
	game.on("exit", () => over = true);
	try {
		await until(() => over || colours_on(folder) >= TITLE, () => "no title in the window: " + said.slice(-2000));
		assert(!over, "the game ended: " + said.slice(-2000));
	} finally {
		if (!over) process.kill(-game.pid);
		clear_away(folder);
	}
});
