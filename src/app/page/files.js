// The player's files. They live in the browser's own store, which all tabs of the game share; each tab plays with a copy in
// memory, in the folder that SDL gives the game. Each state of a file has a mark. A tab writes only what it has changed
// itself, and a character only over the state that it knew: else it gets what the other tab wrote, and the game hears of it.
"use strict";

const files = (() => {
	const FOLDER = "/libsdl", SHELF = "FILE_DATA", LEFT = "left ";
	const PATIENCE = 8000;  // ms; a store that says nothing for so long won't
	const YES = 0, NOT_YET = 1, NO = 2, OVERTAKEN = 3;  // SafeFile::Kept

	const known = new Map();  // path → mark of the state in the store that our copy comes from
	const jobs = new Map();   // path → {always, sent, mark}: changed here, and not in the store yet
	const ends = new Map();   // path → how its last job ended, until the game has asked
	const tabs = "BroadcastChannel" in window ? new BroadcastChannel("files") : null;
	let opening = null, working = false;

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
	const mark_of = entry => entry && (entry.mark ?? +entry.timestamp);  // early versions of the game wrote only a time

	function copy(path, entry) {  // from the store into memory
		if (entry) {
			FS.mkdirTree(path.slice(0, path.lastIndexOf("/")));
			FS.writeFile(path, entry.contents);
			known.set(path, mark_of(entry));
		} else {
			if (FS.analyzePath(path).exists) FS.unlink(path);
			known.delete(path);
		}
	}

	async function open_store() {
		const request = indexedDB.open(FOLDER, 21);
		request.onupgradeneeded = () => request.result.objectStoreNames.contains(SHELF) || request.result.createObjectStore(SHELF);
		return answer(request);
	}
	let early = open_store();  // while the game is still on its way
	early.catch(() => {});

	// A page that is being closed hears no answer of the store any more, so write() wouldn't get to its end. What the game
	// saves then is also left in the browser's small store, which takes it at once. Whoever reads next brings it home.
	const small = act => {  // some browsers have no small store, or a damaged one: then all goes on without it
		try {
			return act(localStorage);
		} catch (failed) {
			console.info("no small store:", failed);
		}
	};
	const forget = path => small(store => store.removeItem(LEFT + path));
	function leave(path, { always, mark }) {
		if (!opening || !path.endsWith(".json") || !FS.analyzePath(path).exists) return;
		small(store => store.setItem(LEFT + path, JSON.stringify({ always, mark, over: known.get(path), text: FS.readFile(path, { encoding: "utf8" }) })));
	}
	// As if the game had just saved it.
	function bring_home() {
		for (const key of small(Object.keys) ?? []) small(store => {
			const path = key.slice(LEFT.length);
			if (!key.startsWith(LEFT) || jobs.has(path)) return;
			const { always, mark, over, text } = JSON.parse(store.getItem(key));
			if (!always && known.get(path) !== over) return forget(path);
			FS.mkdirTree(path.slice(0, path.lastIndexOf("/")));
			FS.writeFile(path, text);
			jobs.set(path, { always, mark, sent: false });
		});
		work();
	}

	// Reads everything before the first write: a tab that doesn't know what is in the store could destroy it.
	async function read_store() {
		const begun = early;
		early = null;
		const store = await (begun ?? open_store());
		store.onclose = () => { opening = null; };
		const shelf = store.transaction(SHELF).objectStore(SHELF);
		const [paths, entries] = await Promise.all([answer(shelf.getAllKeys()), answer(shelf.getAll())]);
		paths.forEach((path, at) => entries[at].contents && !jobs.has(path) && copy(path, entries[at]));
		bring_home();
		return store;
	}
	function open() {
		opening ??= read_store().catch(failed => {
			opening = null;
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
		const now = await answer(shelf.get(path));
		if (!job.always && mark_of(now) !== known.get(path) && mark_of(now) !== job.mark) {
			if (jobs.get(path) === job) copy(path, now);  // else the file has changed here once more, and its next job looks again
			forget(path);
			return OVERTAKEN;
		}
		const mark = job.mark, stays = FS.analyzePath(path).exists;
		if (stays) shelf.put({ timestamp: new Date(), mode: 0o100644, contents: FS.readFile(path), mark }, path);
		else shelf.delete(path);
		await done;
		if (jobs.get(path) === job) forget(path);
		stays ? known.set(path, mark) : known.delete(path);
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
			if (end !== NO) jobs.delete(path);
		}
		working = false;
	}

	// Takes over a file that another tab has written. A sleeping tab may miss the message; then the marks still show that
	// the file has changed.
	async function look_at(path) {
		if (!opening || jobs.has(path)) return;
		const now = await answer((await open()).transaction(SHELF).objectStore(SHELF).get(path));
		if (!jobs.has(path) && mark_of(now) !== known.get(path)) copy(path, now);
	}
	if (tabs) tabs.onmessage = message => look_at(message.data);
	document.addEventListener("visibilitychange", async () => {
		if (document.hidden || !opening) return;
		const paths = await answer((await open()).transaction(SHELF).objectStore(SHELF).getAllKeys());
		for (const path of new Set([...paths, ...known.keys()])) if (path.endsWith(".json")) look_at(path);
	});

	const plain = path => path.replace(/\/+/g, "/");
	return {
		FOLDER,
		read: () => in_time(open()),
		// The game calls this after each file it has written or deleted. What failed before is tried again with it.
		changed(path, always) {
			ends.forEach((end, path) => end === NO && jobs.has(path) && (jobs.get(path).sent = false));
			const job = { always: Boolean(always), sent: false, mark: Math.random() };
			jobs.set(plain(path), job);
			ends.delete(plain(path));
			if (document.hidden) leave(plain(path), job);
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
