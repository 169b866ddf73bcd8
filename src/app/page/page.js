// What the page does for the game: tells how loading goes, and what went wrong.
"use strict";

function tell(text) {
	document.getElementById("news").textContent = text;
}

// The game starts when it has its files. Without a store it starts, too, and each save says that it failed.
async function load_saved() {
	FS.mkdir(files.FOLDER);
	addRunDependency("files");
	for (let tries = 3; tries > 0; tries--) {
		try {
			await files.read();
			break;
		} catch (failed) {
			console.warn("the browser's store can't be read", failed);
		}
	}
	removeRunDependency("files");
}

var Module = {
	canvas: document.getElementById("canvas"),
	preRun: [load_saved],
	files,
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
