// The player's files. They live in the browser's own store, which all tabs of the game share; each tab plays with a copy in
// memory, in the folder that SDL gives the game. Each state of a file has a mark. A tab writes only what it has changed
// itself, and a character only over the state that it knew: else it gets what the other tab wrote, and the game hears of it.
//
// The store answers too late for a page that is being closed. So each change is first left in localStorage, which takes it at
// once. Whoever finds it there, a page that opens or another tab, writes it into the store.
//
// When a device is full, browsers empty the store, but not localStorage. So the last state of each file stays there, and comes
// back when the store knows nothing of that file. A deleted file doesn't: the store keeps an entry without contents for it.
"use strict";

const files = (() => {
	const FOLDER = "/libsdl", SHELF = "FILE_DATA", LEFT = "left ";
	const PATIENCE = 8000;  // ms; a store that says nothing for so long won't
	const YES = 0, NOT_YET = 1, NO = 2, OVERTAKEN = 3;  // SafeFile::Kept

	const known = new Map();  // path → mark of the state in the store that our copy comes from
	const jobs = new Map();   // path → {mark, over, always, sent}: changed or deleted here, and not in the store yet. `over`: the marks of the states that it may replace
	const ends = new Map();   // path → how its last job ended, until the game has asked
	let tabs = null, opening = null, was_read = false, working = false;
	try {
		tabs = new BroadcastChannel("files");
	} catch {}  // some browsers have none, or forbid it together with the store

	const answer = request => new Promise((done, failed) => {
		request.onsuccess = () => done(request.result);
		request.onerror = request.onblocked = () => failed(request.error ?? new Error("blocked"));
	});
	// Gives up when the store says nothing for PATIENCE. Short waits are counted instead of the time: while a slow frame
	// blocks the page, neither the answer nor a wait gets through.
	const in_time = promise => new Promise((done, failed) => {
		let looks = 16;
		const clock = setInterval(() => {
			if (--looks) return;
			clearInterval(clock);
			failed(new Error("the store says nothing"));
		}, PATIENCE / looks);
		promise.then(done, failed).finally(() => clearInterval(clock));
	});
	const mark_of = entry => entry ? entry.mark ?? +entry.timestamp : null;  // early versions of the game wrote only a time
	const known_mark = path => known.get(path) ?? null;                      // null: the store knows nothing of this file

	function put_in_memory(path, contents) {
		if (contents !== null) {
			FS.mkdirTree(path.slice(0, path.lastIndexOf("/")));
			FS.writeFile(path, contents);
		} else if (FS.analyzePath(path).exists) FS.unlink(path);
	}
	function copy(path, entry) {  // from the store
		put_in_memory(path, entry?.contents ?? null);
		known.set(path, mark_of(entry));
	}

	// Safari often takes the store away from a page in the background. The page itself never gets it back, but a new frame in
	// it does.
	const frame = document.createElement("iframe");
	frame.hidden = true;
	function lose_store() {
		opening = null;
		document.body.append(frame);  // gives it a new window each time
	}

	async function open_store() {
		const request = (frame.contentWindow ?? window).indexedDB.open(FOLDER, 21);
		request.onupgradeneeded = () => request.result.objectStoreNames.contains(SHELF) || request.result.createObjectStore(SHELF);
		return answer(request);
	}
	let early = open_store();  // while the game is still on its way
	early.catch(() => {});

	// ---- what is left in localStorage: {mark, over, text}, a file each

	const small = act => {
		try {
			return act(localStorage);
		} catch {}  // some browsers have none, or a full one, or somebody has spoiled what is left: then all goes on without it
	};
	const left_paths = () => small(store => Object.keys(store).filter(key => key.startsWith(LEFT)).map(key => key.slice(LEFT.length))) ?? [];
	const left_at = path => small(store => JSON.parse(store.getItem(LEFT + path)));

	function leave(path, { mark, over }) {
		if (!was_read || !path.endsWith(".json")) return;  // who couldn't read the store doesn't know what is left here; photos are too large
		const text = FS.analyzePath(path).exists ? FS.readFile(path, { encoding: "utf8" }) : null;
		small(store => store.setItem(LEFT + path, JSON.stringify({ mark, over, text })));
	}
	// To be called when `known` tells what the store has. What a tab has left while it closed, or what the browser has taken from
	// the store, comes back as if the game had just saved it. When somebody has written or deleted the file since, that holds.
	const compare = path => small(() => {
		const left = left_at(path), now = known_mark(path);
		if (jobs.has(path) || (left?.mark ?? null) === now) return;
		if (!left || (now !== null && !left.over.includes(now))) return leave(path, { mark: now, over: [] });
		put_in_memory(path, left.text);
		jobs.set(path, { mark: left.mark, over: left.over, always: false, sent: false });
		work();
	});

	// ---- the store

	// Reads everything before the first write: a tab that doesn't know what is in the store could destroy it.
	async function read_store() {
		const begun = early;
		early = null;
		const store = await (begun ?? open_store());
		const shelf = store.transaction(SHELF).objectStore(SHELF);
		const [paths, entries] = await Promise.all([answer(shelf.getAllKeys()), answer(shelf.getAll())]);
		known.clear();  // the browser may have emptied the store since we last read it
		paths.forEach((path, at) => entries[at].contents !== undefined && !jobs.has(path) && copy(path, entries[at]));  // early versions also kept folders
		was_read = true;
		new Set([...paths, ...left_paths()]).forEach(compare);
		store.onclose = lose_store;
		return store;
	}
	function open() {
		opening ??= read_store().catch(failed => {
			lose_store();
			throw failed;
		});
		return opening;
	}

	async function write(path, job) {
		const work = (await open()).transaction(SHELF, "readwrite", { durability: "strict" });
		const done = new Promise((done, failed) => {
			work.oncomplete = done;
			work.onabort = () => failed(work.error);
		});
		const shelf = work.objectStore(SHELF);
		const entry = await answer(shelf.get(path)), now = mark_of(entry);
		if (jobs.get(path) !== job) return NOT_YET;  // the file has changed here once more: its next job writes it
		if (entry && !job.always && now !== job.mark && !job.over.includes(now)) {
			copy(path, entry);
			return OVERTAKEN;
		}
		const state = { timestamp: new Date(), mode: 0o100644, contents: FS.analyzePath(path).exists ? FS.readFile(path) : null, mark: job.mark };
		shelf.put(state, path);
		await done;
		known.set(path, mark_of(state));
		tabs?.postMessage(path);
		return YES;
	}

	async function work() {
		if (working) return;
		working = true;
		for (let next; next = [...jobs].find(([, job]) => !job.sent);) {
			const [path, job] = next;
			job.sent = true;
			const end = await in_time(write(path, job)).catch(failed => {
				console.warn("could not keep", path, failed);
				return NO;
			});
			if (jobs.get(path) !== job) continue;  // changed again meanwhile: only the end of the new job counts
			ends.set(path, end);
			if (end === NO) continue;
			jobs.delete(path);
			compare(path);
		}
		working = false;
	}

	// Takes over a file that another tab has written, or has left while it closed. A sleeping tab may miss the message; then
	// the marks still show that the file has changed.
	async function look_at(path) {
		if (!opening || jobs.has(path)) return;
		const now = await answer((await open()).transaction(SHELF).objectStore(SHELF).get(path));
		if (jobs.has(path)) return;
		if (mark_of(now) !== known_mark(path)) copy(path, now);
		compare(path);
	}
	// What is still left after a second was left by a tab that has closed: others write it into the store themselves.
	addEventListener("storage", ({ key }) => key?.startsWith(LEFT) && setTimeout(look_at, 1000, key.slice(LEFT.length)));
	if (tabs) tabs.onmessage = message => look_at(message.data);
	document.addEventListener("visibilitychange", async () => {
		if (document.hidden || !opening) return;
		const paths = await answer((await open()).transaction(SHELF).objectStore(SHELF).getAllKeys());
		for (const path of new Set([...paths, ...known.keys(), ...left_paths()])) if (path.endsWith(".json")) look_at(path);
	});

	const plain = path => path.replace(/\/+/g, "/");
	return {
		FOLDER,
		read: () => in_time(open()),
		// The game calls this after each file it has written or deleted. What failed before is tried again with it.
		changed(path, always) {
			ends.forEach((end, path) => end === NO && jobs.has(path) && (jobs.get(path).sent = false));
			path = plain(path);
			const last = jobs.get(path);  // may have come into the store without our hearing of it
			const job = {
				mark: Math.random(),
				over: last ? [...last.over, last.mark] : [known_mark(path)],
				always: Boolean(always || last?.always), sent: false,
			};
			jobs.set(path, job);
			ends.delete(path);
			leave(path, job);
			work();
		},
		kept(path) {
			const end = ends.get(plain(path));
			if (end === undefined) return jobs.has(plain(path)) ? NOT_YET : YES;
			if (end !== NO) ends.delete(plain(path));
			return end;
		},
		busy: () => working,
	};
})();
