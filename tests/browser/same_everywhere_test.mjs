// Drops, eggs, levels and names come out the same in a browser as on a desktop.
import assert from "node:assert";
import { spawnSync } from "node:child_process";
import test from "node:test";

test("rules are the same everywhere", () => {
	const run = spawnSync(process.execPath, ["--no-experimental-fetch", "build-web/same_everywhere.js"], { encoding: "utf8" });
	assert.equal(run.status, 0, run.stdout + run.stderr.slice(-2000));
});
