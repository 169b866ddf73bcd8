// What the page does for the game: fetches it, starts it, and tells what went wrong and what to do then.
"use strict";

const PATIENCE = 20_000;     // ms; a line that is broken for longer won't come back by itself
const BREAKS = 5;            // so often a file may stop on its way; each time the page gets its patience back
const SILENCE = 15_000;      // ms; a server that sends nothing for so long has forgotten us
const HELD_BACK = 60_000;    // ms; but a school's network may keep a file until it has looked through all of it
const RELOAD_EVERY = 60_000;  // ms; a device that loses its graphics more often won't be helped by another try
const AGAIN = ["다시 열기", () => location.reload()];

let stuck = false;  // something was told that stays true: nothing may write over it

// Shows sentences over the game, a line each, and buttons that any hand can press; "" shows the game again.
function tell(text, ...choices) {
	if (stuck) return;
	const news = document.getElementById("news");
	news.replaceChildren();
	for (const line of text ? text.split("\n") : []) news.append(Object.assign(document.createElement("p"), { textContent: line }));
	for (const [label, act] of choices) {
		const button = document.createElement("button");
		button.textContent = label;
		button.onclick = act;
		news.append(button);
	}
	news.querySelector("button")?.focus();
}

function give_up(text, why, ...choices) {
	if (why) console.warn(why);
	tell(text, ...(choices.length ? choices : [AGAIN]));
	stuck = true;
}

// A gamepad can't press the page's buttons by itself.
let held = true;
setInterval(() => {
	const now = [...navigator.getGamepads?.() ?? []].some(pad => pad?.buttons[0]?.pressed);
	if (now && !held) document.activeElement?.closest("#news button")?.click();
	held = now;
}, 100);

// ---- fetching

const received = {};  // name → [bytes, of how many; 0 when the server doesn't say]
const builds = {};    // name → the mark of its build

function tell_progress() {
	const all = Object.values(received), have = all.reduce((sum, [bytes]) => sum + bytes, 0);
	const known = all.every(([, size]) => size > 0) && all.reduce((sum, [, size]) => sum + size, 0);
	tell(known ? `불러오는 중… ${Math.floor(100 * have / known)}%` : `불러오는 중… ${(have / 1e6).toFixed(1)}MB`);
}

function whole(parts, size) {
	const all = new Uint8Array(size);
	let at = 0;
	for (const part of parts) {
		all.set(part, at);
		at += part.length;
	}
	return all.buffer;
}

async function fetch_once(name) {
	const stop = new AbortController();
	let silence;
	const listen = () => {
		clearTimeout(silence);
		silence = setTimeout(() => stop.abort(), received[name]?.[0] ? SILENCE : HELD_BACK);
	};
	try {
		listen();
		const answer = await fetch(name, { cache: "no-cache", signal: stop.signal });  // all parts of one build
		if (!answer.ok) throw new Error(`${name}: ${answer.status}`);
		if (answer.headers.get("content-type")?.startsWith("text/html")) throw new Error(`${name}: a page`);  // the network's own: it wants a password, say
		const build = answer.headers.get("etag");
		if ((builds[name] ??= build) !== build) {  // the line broke, and the server has a newer game now: the other parts are of the old one
			if (sessionStorage.getItem("renewed")) throw new Error(`${name}: another build`);  // not again and again: there may be two servers that mark the same game differently
			sessionStorage.setItem("renewed", "yes");
			location.reload();
			await new Promise(() => {});  // until then nothing may begin with old and new parts
		}
		const packed = answer.headers.get("content-encoding");
		received[name] = [0, packed ? 0 : Number(answer.headers.get("content-length"))];
		const parts = [];
		for (const reader = answer.body.getReader();;) {
			listen();
			const { done, value } = await reader.read();
			if (done) return whole(parts, received[name][0]);
			parts.push(value);
			received[name][0] += value.length;
			tell_progress();
		}
	} finally {
		clearTimeout(silence);
	}
}

// Some servers declare a packed file in such a way that the browser unpacks it by itself. So this looks at the first
// bytes.
function unpacked(file) {
	const [first, second] = new Uint8Array(file.slice(0, 2));
	if (first !== 0x1f || second !== 0x8b) return file;
	return new Response(new Blob([file]).stream().pipeThrough(new DecompressionStream("gzip"))).arrayBuffer();
}

// Packed, the files are a third as large. Browsers that can't unpack them take them as they are.
async function fetch_part(name) {
	if ("DecompressionStream" in window) name += ".gz";
	for (let breaks = 0, begun = performance.now(); ;) {
		try {
			return await unpacked(await fetch_once(name));
		} catch (failed) {
			if (received[name]?.[0] && breaks++ < BREAKS) received[name][0] = 0, begun = performance.now();
			if (performance.now() - begun > PATIENCE) throw failed;
			await new Promise(done => setTimeout(done, 500));
		}
	}
}

// ---- starting

// The game starts when the player's files have been read. If that fails, it starts without them only when the player says
// so, and then each save reports that it failed.
async function load_saved() {
	FS.mkdir(files.FOLDER);
	addRunDependency("files");
	const begin = () => {
		tell("");
		removeRunDependency("files");
	};
	const read = async () => {
		tell("저장해 둔 것을 읽는 중…");
		try {
			await files.read();
			begin();
		} catch (failed) {
			console.warn("the browser's store can't be read", failed);
			tell("저장해 둔 게임을 읽지 못했어요.\n시크릿 창이면 일반 창에서 열고, 쿠키를 막아 두었으면 허용하고, 저장 공간이 꽉 찼으면 비워 주세요.\n저장 없이 시작하면 여기서 한 것은 창을 닫을 때 사라져요.",
				["다시 해 보기", read], ["저장 없이 시작하기", begin]);
		}
	};
	read();
}

const canvas = document.getElementById("canvas");
var Module = { canvas, files, preRun: [load_saved] };

async function start() {
	// The program comes first: the browser compiles it while the rest is still on its way.
	const parts = Promise.all([fetch_part("morakan.wasm").then(WebAssembly.compile), ...["morakan.data", "Galmuri11.bdf", "morakan.js"].map(fetch_part)]);
	parts.catch(() => {});  // told below
	// Starts the browser's graphics and sound while the files are still coming: that takes as long as the download.
	if (!document.createElement("canvas").getContext("webgl2"))
		return give_up("이 브라우저에서는 게임 화면을 그릴 수 없어요 (WebGL 2).\n브라우저를 업데이트하거나 다른 브라우저로 열어 주세요.\n컴퓨터라면 브라우저 설정에서 하드웨어 가속을 켜 주세요.");
	if (window.AudioContext) new AudioContext().close();
	try {
		const [program, data, font, script] = await parts;
		Module.instantiateWasm = (imports, begin) => {
			WebAssembly.instantiate(program, imports).then(game => begin(game, program), Module.onAbort);
			return {};
		};
		Module.getPreloadedPackage = () => data;
		Module.preRun.push(() => {
			FS.mkdirTree("/assets/fonts");
			FS.writeFile("/assets/fonts/Galmuri11.bdf", new Uint8Array(font), { canOwn: true });
		});
		const run = document.createElement("script");
		run.src = URL.createObjectURL(new Blob([script], { type: "text/javascript" }));
		document.body.append(run);
	} catch (failed) {
		give_up("게임을 다 내려받지 못했어요.\n인터넷 연결을 확인하고 다시 열어 주세요.", failed);
	}
}

// ---- what can go wrong later

Module.onAbort = why => {
	Module.files = null;  // what the game was doing is half done: nothing of it may be kept
	give_up("게임이 갑자기 멈췄어요.\n다시 열면 마지막으로 저장된 곳부터 이어서 할 수 있어요.", why);
};
addEventListener("error", event => event.error instanceof WebAssembly.RuntimeError && Module.onAbort(event.error));
canvas.addEventListener("contextmenu", event => event.preventDefault());

// The game takes every key that it hears. F11 means nothing to it: the browser fills the screen, or leaves it again. Firefox
// takes the pointer back meanwhile; the game mustn't think that the player did.
for (const type of ["keydown", "keyup"]) addEventListener(type, event => {
	if (event.key !== "F11") return;
	event.stopPropagation();
	Module.pointerLeaves = performance.now() + 2000;
}, true);

// The side buttons of a mouse would lead to another page, in the middle of a fight. Firefox on Linux doesn't tell the page of
// them. So whoever plays with a mouse gets a second entry in the browser's history, and the first one leads on to it while the
// mouse is over the game. The browser's own button leads away as ever.
for (const type of ["mousedown", "mouseup", "auxclick"]) addEventListener(type, event => event.button > 2 && event.preventDefault(), true);
document.addEventListener("pointerlockchange", () => history.state || history.pushState("plays", ""));
addEventListener("popstate", () => history.state || (ANDROID ? press_escape() : canvas.matches(":hover") ? history.forward() : history.back()));

// On Android one closes windows with "back", a button or a swipe from the screen's edge. So it is Escape here; only a second
// one, without a touch in between, leads away.
const ANDROID = /Android/.test(navigator.userAgent);
if (ANDROID) addEventListener("touchend", () => history.state || history.pushState("plays", ""), true);
function press_escape() {
	for (const type of ["keydown", "keyup"]) canvas.dispatchEvent(new KeyboardEvent(type, { key: "Escape", code: "Escape", keyCode: 27, bubbles: true }));
}

// Browsers report an error when the game asks for a pointer that it already has, or that the player has just taken back
// with Escape. It does no harm.
const lock_pointer = canvas.requestPointerLock;
canvas.requestPointerLock = () => document.pointerLockElement === canvas || lock_pointer?.call(canvas)?.catch(why => console.info(String(why)));

// Browsers on Windows keep setting the captured mouse back to the middle, and with fast mice some of them take that for a
// movement: the view would suddenly show what is behind. No hand moves by ten windows a second. During a slow frame, though, it
// may well move by half a window, and the game hears of that in one piece.
let moved = 0;  // ms; when it did so last
canvas.addEventListener("mousemove", event => {
	const windows = Math.max(Math.abs(event.movementX) / innerWidth, Math.abs(event.movementY) / innerHeight);
	const seconds = Math.max(event.timeStamp - moved, 33) / 1000;  // two events may follow each other closely
	moved = event.timeStamp;
	if (document.pointerLockElement && windows > 10 * seconds) event.stopImmediatePropagation();
}, true);

// A number that is the same all over a triangle comes from its last corner in a browser, but from its first in Direct3D and
// Metal. Here all corners agree. Unless told so, browsers rearrange the corners for every single draw, which is slow.
const get_context = canvas.getContext;
canvas.getContext = (...wishes) => {
	const gl = get_context.apply(canvas, wishes), corner = gl?.getExtension("WEBGL_provoking_vertex");
	corner?.provokingVertexWEBGL(corner.FIRST_VERTEX_CONVENTION_WEBGL);
	return gl;
};

// Safari lets a page copy only during a click, or in a timer that was started there. The game hears of the click a frame later.
for (const type of ["mouseup", "touchend", "keydown"]) addEventListener(type, () => setTimeout(() => {
	const copy = Module.copy;
	Module.copy = null;
	copy?.();
}, 300), true);

// Phones take the graphics device away when one changes apps. The game then saves at once. The page waits until that is
// done and somebody looks at it, and opens anew.
canvas.addEventListener("webglcontextlost", async () => {
	give_up("게임 화면이 꺼졌어요.\n저장하고 다시 여는 중…", null, AGAIN);
	const wait = ms => new Promise(done => setTimeout(done, ms));
	do await wait(200); while (files.busy() || document.hidden);
	const last = Number(sessionStorage.getItem("reloaded"));
	if (Math.abs(Date.now() - last) < RELOAD_EVERY) {
		stuck = false;
		return give_up("게임 화면이 자꾸 꺼져요.\n다른 앱과 창을 닫고 다시 열면 저장된 곳부터 이어서 할 수 있어요.");
	}
	sessionStorage.setItem("reloaded", Date.now());
	location.reload();
});

start();
