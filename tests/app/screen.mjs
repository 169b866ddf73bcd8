// What a display of ours shows: start it with `Xvfb -fbdir FOLDER`, which keeps the screen in a file there.
import { existsSync, readFileSync, rmSync } from "node:fs";
import { colours } from "../browser/colours.mjs";

// A header of big-endian numbers, a table of colours, then the pixels.
export function colours_on(folder) {
	const file = folder + "/Xvfb_screen0";
	if (!existsSync(file)) return 0;
	const all = readFileSync(file);
	return all.length ? colours(all.subarray(all.readUInt32BE(0) + all.readUInt32BE(76) * 12)) : 0;
}

export const TITLE = 30, VILLAGE = 80;  // the title has at least so many colours, and the village so many; a loading screen has fewer

export async function until(what, sentence, otherwise = () => {}) {
	for (const end = Date.now() + 300_000; !what();) {
		if (Date.now() > end) throw new Error(sentence());
		otherwise();
		await new Promise(done => setTimeout(done, 1000));
	}
}

// What can't be removed stays: some program may still write there, or have hung a file system into it.
export function clear_away(folder) {
	try {
		rmSync(folder, { recursive: true, force: true, maxRetries: 20 });
	} catch {}
}
