// What the player has won and chosen. The game writes its files into a folder in memory. Whenever it flushes that folder
// (see SafeFiles.cpp), all that belongs together is there, and goes to the browser's database in one step: whoever is
// gone in between finds that moment or the one before, never half of each.
'use strict';

const kFolder = '/saves', kFiles = 'FILE_DATA';
let database = null;   // none after a failure: the next save opens it anew, and writes everything
let held = new Map();  // the files that are in it, by name. They are never changed, only replaced
let isOurs = false;    // true while this page may save

function openDatabase() {
    return new Promise((opened, refused) => {
        const request = indexedDB.open(kFolder, 21);
        request.onupgradeneeded = () => request.result.createObjectStore(kFiles);
        request.onerror = () => refused(request.error);
        request.onsuccess = () => {
            database = request.result;
            database.onclose = () => {  // all is thrown away, by a browser that needs room
                database = null;
                save();
            };
            opened();
        };
    });
}
const end = transaction => new Promise((complete, refused) => {
    transaction.oncomplete = complete;
    transaction.onabort = () => refused(transaction.error);
});
/// Phones may put the database to sleep and never wake it: who has waited long tries again.
const soon = answer => Promise.race([answer, wait(10).then(() => {
    throw new Error('the database does not answer');
})]);

// ---- One page at a time ----

/// Two of them would overwrite what either has won: only one plays.
function lockSaves(options) {
    return new Promise(answer => navigator.locks.request('keldar-football', options, lock => {
        answer(isOurs = !!lock);
        return lock && new Promise(done => addEventListener('pagehide', done));  // until the player leaves
    }).catch(() => {
        if (!isOurs) return answer(true);  // the browser knows no locks here
        isOurs = false;                    // another page could not wait
        location.reload();
    }));
}
async function takeSaves() {
    const pages = new BroadcastChannel('keldar-football');  // refused by a browser that keeps nothing for a page
    pages.onmessage = leave;
    if (!navigator.locks || await lockSaves({ifAvailable: true})) return isOurs = true;
    await new Promise(here => stop(say.open, say.here, here));
    stop('', '');
    pages.postMessage('leave');
    await Promise.race([lockSaves({}), wait(3)]);
    if (!isOurs) await lockSaves({steal: true});  // it sleeps, and has saved before
}
async function leave() {
    if (!isOurs) return;
    if (isThere && !document.hidden) {
        dispatchEvent(new Event('blur'));  // the game saves whenever the player turns away
        await wait(0.2);
    }
    await saved();
    location.reload();
}

// Whoever goes back may find the page as he left it. He may have played in another one since, which this one would overwrite.
addEventListener('pageshow', ({persisted}) => {
    if (!persisted) return;
    isOurs = false;
    location.reload();
});

// ---- Reading ----

/// Answers the contents of all files, by name. What the browser can't read the second time either is left out: the game
/// knows how to go on.
async function readSaves(isSecond) {
    const found = new Map();
    await openDatabase();
    const transaction = database.transaction(kFiles), files = transaction.objectStore(kFiles);
    const names = files.getAllKeys();
    names.onsuccess = () => names.result.forEach(name => {
        const file = files.get(name);
        file.onsuccess = () => found.set(name, file.result?.contents);
        file.onerror = event => isSecond && event.preventDefault();
    });
    await end(transaction);
    return found;
}

/// Finds the saves before the game starts. Without any place for them it can still be played.
async function openSaves() {
    const read = () => soon(readSaves()).catch(() => soon(readSaves(true)));
    const found = await takeSaves().then(read).catch(async problem => {
        console.warn(problem);
        isOurs = false;
        await new Promise(play => stop(say.unkept, say.play, play));
        return new Map();
    });
    Module.preRun.push(() => {
        FS.mkdir(kFolder);
        const folder = FS.lookupPath(kFolder).node;
        folder.stream_ops = {...folder.stream_ops, fsync: () => (save(), 0)};
        for (const [name, contents] of found) {
            if (!/^\/saves\/[^/]+$/.test(name) || !ArrayBuffer.isView(contents)) continue;
            FS.writeFile(name, contents);
            held.set(name, FS.lookupPath(name).node);
        }
    });
}

// ---- Saving ----

/// Brings the database to what is in the folder now.
async function write() {
    const isNew = !database;
    if (isNew) await openDatabase();
    if (!isOurs) return;
    const now = new Map(FS.readdir(kFolder).map(name => [`${kFolder}/${name}`, FS.lookupPath(`${kFolder}/${name}`).node])
        .filter(([, file]) => FS.isFile(file.mode)));
    const transaction = database.transaction(kFiles, 'readwrite', {durability: 'strict'});
    const files = transaction.objectStore(kFiles);
    if (isNew) files.clear();
    for (const [name, file] of now) {
        if (isNew || held.get(name) !== file) files.put({contents: FS.readFile(name)}, name);
    }
    for (const name of held.keys()) {
        if (!now.has(name)) files.delete(name);
    }
    transaction.commit?.();  // also if the page is gone in a moment
    await end(transaction);
    held = now;
}

let isSaving = false, savesAgain = false, isFailing = false, isTold = false, retry = 0;
async function save() {
    savesAgain = true;
    if (isSaving) return;
    isSaving = true;
    await null;  // until the game has written all that it writes now
    while (savesAgain && isOurs) {
        savesAgain = false;
        await soon(write()).then(() => isTold = isFailing = false, fail);
    }
    isSaving = false;
}
async function saved() {
    while (isSaving) await wait(0.05);
}

/// Tries again, at once and then now and then. The player is told once.
function fail(problem) {
    database?.close();
    database = null;
    if (!isFailing) return savesAgain = isFailing = true;  // browsers may have closed it behind our back
    console.error(problem);
    clearTimeout(retry);
    retry = setTimeout(save, 30000);
    isTold ||= interrupt(say.full, say.play, save);
}

// Else the browser may throw everything away when it needs room.
addEventListener('touchend', () => navigator.storage?.persist?.(), {once: true, capture: true});
