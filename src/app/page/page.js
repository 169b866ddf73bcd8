// What the page does for the game: tells how loading goes, and keeps its files in the browser's own store.
"use strict";

const SAVED = "/libsdl";  // the folder that SDL gives the game for what the player has made

function tell(text) {
	document.getElementById("news").textContent = text;
}

function load_saved() {
	FS.mkdir(SAVED);
	FS.mount(IDBFS, {}, SAVED);
	addRunDependency("saved");  // the game starts when this is done
	FS.syncfs(true, failed => {
		if (failed) console.warn("nothing will be kept: the browser's store is closed", failed);
		removeRunDependency("saved");
	});
}

// The game calls this after every file it has written or deleted. One round at a time; what changes
// during a round is kept by the next one.
let keeping = false, changed = false;
function keep_files() {
	changed = true;
	if (keeping) return;
	keeping = true;
	changed = false;
	FS.syncfs(false, failed => {
		if (failed) console.warn("could not keep the files", failed);
		if (failed) Module.keepingFailed = true;  // the game asks, and tells the player
		keeping = false;
		if (changed) keep_files();
	});
}

var Module = {
	canvas: document.getElementById("canvas"),
	preRun: [load_saved],
	keepFiles: keep_files,
	setStatus(text) {
		const parts = text.match(/\((\d+)\/(\d+)\)/);  // "Downloading data... (bytes/all bytes)"
		if (parts) tell(`불러오는 중… ${Math.floor(100 * parts[1] / parts[2])}%`);
	},
	onRuntimeInitialized() { tell(""); },
	onAbort() { tell("게임이 멈췄어요. 새로 고쳐 주세요."); },
};
Module.canvas.addEventListener("contextmenu", event => event.preventDefault());
Module.canvas.addEventListener("webglcontextlost", () => tell("그래픽 장치가 쉬고 있어요. 새로 고쳐 주세요."));
if (!document.createElement("canvas").getContext("webgl2")) tell("이 브라우저는 WebGL 2를 못 써서 게임을 그릴 수 없어요.");
