// How fast this build draws, as a multiple of another's. Both play the same frames in short turns (`frames`, see
// tests/app/frames_main.cpp), 1280 × 720, without a graphics card:
//     node tools/compare_speed.mjs FOLDER_OF_THE_OTHER_BUILD [plaza|light|meadow|fight|dungeon …]
// "work" is that of all processors together, a frame: a busy machine changes it little. "clock" means something on a quiet one.
import { spawn } from "node:child_process";
import { createInterface } from "node:readline";

const CASES = { plaza: ["plaza", 2, "plaza, 보통"], light: ["plaza", 0, "plaza, 아주 가볍게"], meadow: ["meadow", 2, "meadow, 보통"], fight: ["howling_forest", 2, "fight, 보통"], dungeon: ["dungeon", 2, "first dungeon, 보통"] };
const TURNS = 11, FRAMES = 6;

const [other, ...asked] = process.argv.slice(2);
if (!other || asked.some(name => !CASES[name])) {
	console.error("usage: node tools/compare_speed.mjs FOLDER_OF_THE_OTHER_BUILD [" + Object.keys(CASES).join("|") + " …]");
	process.exit(2);
}

function start(folder) {
	const game = spawn("xvfb-run", ["-a", "-s", "-screen 0 1280x720x24", folder + "/frames"],
		{ stdio: ["pipe", "pipe", "inherit"], env: { ...process.env, LIBGL_ALWAYS_SOFTWARE: "1" } });
	const answers = createInterface({ input: game.stdout })[Symbol.asyncIterator]();
	return {
		async play(place, level, frames) {  // ms a frame: of work, by the clock
			game.stdin.write(`${place} ${level} ${frames}\n`);
			const { value, done } = await answers.next();
			if (done) throw new Error(folder + "/frames ended");
			return value.split(" ").map(Number);
		},
		end: () => game.stdin.end(),
	};
}

const middle = numbers => numbers.sort((a, b) => a - b)[numbers.length >> 1];

const builds = [start(other), start("build")];
for (const name of asked.length ? asked : Object.keys(CASES)) {
	const [place, level, title] = CASES[name];
	const took = [[[], []], [[], []]];  // of each build: work, clock
	await Promise.all(builds.map(build => build.play(place, level, 1)));
	for (let turn = 0; turn < TURNS; turn++)
		for (const b of [0, 1]) (await builds[b].play(place, level, FRAMES)).forEach((ms, kind) => took[b][kind].push(ms));
	const [work, clock] = ["work", "clock"].map((what, kind) => {
		const [before, now] = took.map(build => middle(build[kind]));
		return `${what} ${before.toFixed(1).padStart(6)} → ${now.toFixed(1).padStart(5)} ms, × ${(before / now).toFixed(2)}`;
	});
	console.log(title.padEnd(22 - [...title].filter(c => c > "\u1100").length) + work + "   " + clock);
}
for (const build of builds) build.end();
