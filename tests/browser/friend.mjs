// A friend on the desktop: a game without a window that keeps a room, or is a guest in ours (tests/app/host_main.cpp).
import { spawn } from "node:child_process";
import { createInterface } from "node:readline";
import { fileURLToPath } from "node:url";

const GAME = fileURLToPath(new URL("../../build/host", import.meta.url));

// `page`: the address from which our game was loaded; the same server has the relay's rooms. `words`: "CODE", "guest".
export async function call_friend(page, ...words) {
	const heard = [];  // the room's code, then who comes and goes: "+가람", "-가람", "!" and why the room is gone
	const game  = spawn(GAME, words, { stdio: ["ignore", "pipe", "inherit"], env: { ...process.env, DURUNG_RELAY: page.replace("http", "ws") } });
	const lines = createInterface({ input: game.stdout });
	lines.on("line", line => heard.push(line));
	const code = await new Promise(done => lines.once("line", done));
	return {
		code, heard,
		sees_us: () => heard.findLast(line => /^[-+]/.test(line))?.[0] === "+",
		end: () => game.kill(),
	};
}
