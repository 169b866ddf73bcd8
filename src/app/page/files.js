// The player's files. They live in the browser's own store, which all tabs of the game share; each tab plays with a copy in
// memory, in the folder that SDL gives the game. Each state of a file has a mark. A tab writes only what it has changed
// itself, and a character only over the state that it knew: else it gets what the other tab wrote, and the game hears of it.
//
// The store answers too late for a page that is being closed. So each change is first left in localStorage, which takes it at
// once, until the store has it. Whoever finds it there, a page that opens or another tab, writes it into the store.
//
// When a device is full, Chrome empties the store, but not localStorage. So that also holds a spare of each .json file in the
// store. Who finds the store empty first puts them back, before anybody else can write.
"use strict";

const files = (() => {
	const FOLDER = "/libsdl", SHELF = "FILE_DATA", LEFT = "left ", SPARE = "spare ";
	const WHOLE = "whole";  // is in the store, unless the browser has emptied it
	const PATIENCE = 8000;  // ms; a store that says nothing for so long won't
	const YES = 0, NOT_YET = 1, NO = 2, OVERTAKEN = 3;  // SafeFile::Kept

	const known = new Map();  // path → mark of the state in the store that our copy comes from
	const jobs = new Map();   // path → {mark, over, always, sent}: changed here, or deleted (mark null), and not in the store yet. `over`: the marks of the states that it may replace
	const ends = new Map();   // path → how its last job ended, until the game has asked
	let tabs = null, opening = null, was_read = false, working = false;
	let away = false, running = null;  // the browser keeps this page for its "back"; the last transaction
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
	const known_mark = path => known.get(path) ?? null;                      // null: there is no such file

	function put_in_memory(path, contents) {
		if (contents !== null) {
			FS.mkdirTree(path.slice(0, path.lastIndexOf("/")));
			FS.writeFile(path, contents);
		} else if (FS.analyzePath(path).exists) FS.unlink(path);
	}
	function copy(path, entry) {  // from the store
		put_in_memory(path, entry ? entry.contents : null);
		known.set(path, mark_of(entry));
	}

	// Safari often takes the store away from a page in the background. The page itself never gets it back, but a new frame in
	// it does.
	let frame = null;
	function lose(store) {
		if (opening !== store) return;  // we knew that already, and may be opening it anew
		opening = null;
		setTimeout(last => last?.remove(), PATIENCE, frame);  // later, since answers may still be on their way there
		frame = document.createElement("iframe");
		frame.hidden = true;
		document.body.append(frame);
	}

	async function open_store() {
		const request = (frame?.contentWindow ?? window).indexedDB.open(FOLDER, 21);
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
	const paths_of = kind => small(store => Object.keys(store).filter(key => key.startsWith(kind)).map(key => key.slice(kind.length))) ?? [];
	const left_at = path => small(store => JSON.parse(store.getItem(LEFT + path)));

	function leave(path, { mark, over }) {
		if (!was_read || !path.endsWith(".json")) return;  // who couldn't read the store doesn't know what is left here; photos are too large
		const text = FS.analyzePath(path).exists ? FS.readFile(path, { encoding: "utf8" }) : null;
		small(store => store.setItem(LEFT + path, JSON.stringify({ mark, over, text })));
	}
	function forget(path, { mark }) {  // not what another tab has left since
		if (left_at(path)?.mark === mark) small(store => store.removeItem(LEFT + path));
	}
	// As if the game had just saved it. When somebody has written or deleted the file since, that holds. It waits until the game has
	// asked how its own last change ended: else a refused one would seem to be kept.
	const bring_home = path => small(() => {
		const left = left_at(path);
		if (!left || jobs.has(path) || ends.get(path) === OVERTAKEN || !left.over.includes(known_mark(path))) return;
		put_in_memory(path, left.text);
		jobs.set(path, { mark: left.mark, over: left.over, always: false, sent: false });
		work();
	});

	// ---- the spares there: {mark, text}, a file each

	const entry_of = (contents, mark) => ({ timestamp: new Date(), mode: 0o100644, contents, mark });
	const spare_at = path => small(store => JSON.parse(store.getItem(SPARE + path)));

	// To be called while a transaction keeps other tabs from writing: else an old spare could replace a newer one.
	function keep_spare(path, entry) {
		if (!entry?.contents) small(store => store.removeItem(SPARE + path));
		else if (path.endsWith(".json") && spare_at(path)?.mark !== mark_of(entry))
			small(store => store.setItem(SPARE + path, JSON.stringify({ mark: mark_of(entry), text: new TextDecoder().decode(entry.contents) })));
	}
	function put_back(shelf, entries) {
		for (const path of paths_of(SPARE)) {
			const { mark, text } = spare_at(path) ?? {};
			if (!mark || entries.has(path)) continue;
			entries.set(path, entry_of(new TextEncoder().encode(text), mark));
			shelf.put(entries.get(path), path);
		}
		shelf.put({}, WHOLE);
	}

	// ---- the store

	function begin(store, mode) {
		running = store.transaction(SHELF, mode, { durability: "strict" });
		return running.objectStore(SHELF);
	}
	const end_of = shelf => new Promise((done, failed) => {
		shelf.transaction.oncomplete = done;
		shelf.transaction.onabort = () => failed(shelf.transaction.error);
	});

	// Reads everything before the first write: a tab that doesn't know what is in the store could destroy it.
	async function read_store() {
		const begun = early;
		early = null;
		const store = await (begun ?? open_store());
		const shelf = begin(store, "readwrite");
		const [paths, found] = await Promise.all([answer(shelf.getAllKeys()), answer(shelf.getAll())]);
		const entries = new Map(paths.map((path, at) => [path, found[at]]));
		if (!entries.has(WHOLE)) put_back(shelf, entries);  // if the device is still full, `use` sees that, and the next one tries again
		for (const path of new Set([...paths, ...paths_of(SPARE)])) keep_spare(path, entries.get(path));
		entries.forEach((entry, path) => entry.contents && !jobs.has(path) && copy(path, entry));
		paths_of(LEFT).forEach(bring_home);
		was_read = true;
		return store;
	}
	function open() {
		if (opening) return opening;
		const store = opening = in_time(read_store());
		store.then(open => { open.onclose = () => lose(store); }, () => lose(store));
		return store;
	}
	// Some browsers don't tell that they have taken the store away: it just stops answering. So this tries twice.
	async function use(mode, act, tries = 2) {
		const store = open();
		try {
			const shelf = begin(await store, mode);
			if (!await in_time(answer(shelf.get(WHOLE)))) throw new Error("the store has been emptied");
			return await in_time(act(shelf));
		} catch (failed) {
			lose(store);
			if (tries === 1) throw failed;
			return use(mode, act, tries - 1);
		}
	}

	const write = (path, job) => use("readwrite", async shelf => {
		const entry = await answer(shelf.get(path)), now = mark_of(entry);
		if (jobs.get(path) !== job) return NOT_YET;  // the file has changed here once more: its next job writes it
		if (!job.always && now !== job.mark && !job.over.includes(now)) {
			copy(path, entry);
			return OVERTAKEN;
		}
		const { mark } = job, stays = FS.analyzePath(path).exists, state = stays ? entry_of(FS.readFile(path), mark) : null;
		if (stays) shelf.put(state, path);
		else shelf.delete(path);
		keep_spare(path, state);
		await end_of(shelf);
		known.set(path, stays ? mark : null);
		tabs?.postMessage(path);
		return YES;
	});

	async function work() {
		if (working || away) return;
		working = true;
		for (let next; !away && (next = [...jobs].find(([, job]) => !job.sent));) {
			const [path, job] = next;
			job.sent = true;
			const end = await write(path, job).catch(failed => {
				console.warn("could not keep", path, failed);
				return NO;
			});
			if (end !== NO) forget(path, job);
			if (jobs.get(path) !== job) continue;  // changed again meanwhile: only the end of the new job counts
			ends.set(path, end);
			if (end !== NO) jobs.delete(path);
		}
		working = false;
	}

	// Takes over a file that another tab has written, or has left while it closed. A sleeping tab may miss the message; then
	// the marks still show that the file has changed.
	async function look_at(path) {
		if (!was_read || jobs.has(path)) return;
		const now = await use("readonly", shelf => answer(shelf.get(path)));
		if (jobs.has(path)) return;
		if (mark_of(now) !== known_mark(path)) copy(path, now);
		bring_home(path);
	}
	const look = path => look_at(path).catch(() => {});  // the marks show it later, too
	// What is still left after a second was left by a tab that has closed: others write it into the store themselves.
	addEventListener("storage", ({ key }) => key?.startsWith(LEFT) && setTimeout(look, 1000, key.slice(LEFT.length)));
	if (tabs) tabs.onmessage = message => look(message.data);
	document.addEventListener("visibilitychange", async () => {
		if (document.hidden || !was_read) return;
		const paths = await use("readonly", shelf => answer(shelf.getAllKeys())).catch(() => []);
		for (const path of new Set([...paths, ...known.keys(), ...paths_of(LEFT)])) if (path.endsWith(".json")) look(path);
	});

	// Safari keeps a page that one leaves, and with it a transaction that has begun. Until the page comes back, nobody else could use
	// the store, not even this page opened anew. What the game saves now is left in localStorage.
	addEventListener("pagehide", ({ persisted }) => {
		away = persisted;
		try {
			if (away) running?.abort();
		} catch {}  // it has ended already
	});
	addEventListener("pageshow", () => {
		away = false;
		work();
	});

	const plain = path => path.replace(/\/+/g, "/");
	return {
		FOLDER,
		read: open,
		// The game calls this after each file it has written or deleted. What failed before is tried again with it.
		changed(path, always) {
			ends.forEach((end, path) => end === NO && jobs.has(path) && (jobs.get(path).sent = false));
			path = plain(path);
			const last = jobs.get(path);  // may have come into the store without our hearing of it
			const job = {
				mark: FS.analyzePath(path).exists ? Math.random() : null,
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
