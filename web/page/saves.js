// Stores the game's saves in the browser's database. The game writes its files into a folder in memory, and flushes the
// folder when they are consistent (see SafeFiles.cpp). They are then stored in a single transaction, so a crash never
// leaves a mix of old and new files.
'use strict';

const kFolder = '/saves', kFiles = 'FILE_DATA';
let database = null;          // null after a failure: the next save reopens it and writes all files
let storedFiles = new Map();  // the files in the database by name; the game never changes a file, it replaces it
let ownsSaves = false;        // true while this page may save

function openDatabase() {
    return new Promise((opened, refused) => {
        const request = indexedDB.open(kFolder, 21);
        request.onupgradeneeded = () => request.result.createObjectStore(kFiles);
        request.onerror = () => refused(request.error);
        request.onsuccess = () => {
            database = request.result;
            database.onclose = () => {  // the browser has deleted it to free disk space
                database = null;
                save();
            };
            opened();
        };
    });
}
const completion = transaction => new Promise((complete, refused) => {
    transaction.oncomplete = complete;
    transaction.onabort = () => refused(transaction.error);
});
/// Fails after 10 seconds, because phones may suspend the database and never resume it.
const withTimeout = answer => Promise.race([answer, wait(10).then(() => {
    throw new Error('the database does not answer');
})]);

// ---- One page at a time ----

/// Only one page may run the game at a time, because two would overwrite each other's saves.
function lockSaves(options) {
    return new Promise(answer => navigator.locks.request('keldar-football', options, lock => {
        answer(ownsSaves = !!lock);
        return lock && new Promise(done => addEventListener('pagehide', done));  // held until the page is closed
    }).catch(() => {
        if (!ownsSaves) return answer(true);  // the browser doesn't support locks here
        ownsSaves = false;                    // another page has stolen the lock
        location.reload();
    }));
}
async function acquireSaves() {
    const pages = new BroadcastChannel('keldar-football');  // throws if the browser stores no data for this page
    pages.onmessage = releaseSaves;
    if (!navigator.locks || await lockSaves({ifAvailable: true})) return ownsSaves = true;
    await new Promise(here => showMessage(say.open, say.here, here));
    showMessage('', '');
    pages.postMessage('leave');
    await Promise.race([lockSaves({}), wait(3)]);
    if (!ownsSaves) await lockSaves({steal: true});  // the other page is suspended, and saved before that
}
async function releaseSaves() {
    if (!ownsSaves) return;
    if (hasStarted && !document.hidden) {
        dispatchEvent(new Event('blur'));  // makes the game save
        await wait(0.2);
    }
    await waitForSave();
    location.reload();
}

// After Back, browsers may show this page in its old state. The player may have played in another page since, whose
// saves this one would overwrite.
addEventListener('pageshow', ({persisted}) => {
    if (!persisted) return;
    ownsSaves = false;
    location.reload();
});

// ---- Reading ----

/// Returns the contents of all files by name. The second attempt leaves out unreadable files, because the game can
/// continue without them.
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
    await completion(transaction);
    return found;
}

/// Loads the saves before the game starts. If the browser can't store any, the player can still play.
async function openSaves() {
    const read = () => withTimeout(readSaves()).catch(() => withTimeout(readSaves(true)));
    const found = await acquireSaves().then(read).catch(async problem => {
        console.warn(problem);
        ownsSaves = false;
        await new Promise(play => showMessage(say.unkept, say.play, play));
        return new Map();
    });
    Module.preRun.push(() => {
        FS.mkdir(kFolder);
        const folder = FS.lookupPath(kFolder).node;
        folder.stream_ops = {...folder.stream_ops, fsync: () => (save(), 0)};
        for (const [name, contents] of found) {
            if (!/^\/saves\/[^/]+$/.test(name) || !ArrayBuffer.isView(contents)) continue;
            FS.writeFile(name, contents);
            storedFiles.set(name, FS.lookupPath(name).node);
        }
    });
}

// ---- Saving ----

/// Updates the database to the current contents of the folder.
async function write() {
    const isNew = !database;
    if (isNew) await openDatabase();
    if (!ownsSaves) return;
    const now = new Map(FS.readdir(kFolder).map(name => [`${kFolder}/${name}`, FS.lookupPath(`${kFolder}/${name}`).node])
        .filter(([, file]) => FS.isFile(file.mode)));
    const transaction = database.transaction(kFiles, 'readwrite', {durability: 'strict'});
    const files = transaction.objectStore(kFiles);
    if (isNew) files.clear();
    for (const [name, file] of now) {
        if (isNew || storedFiles.get(name) !== file) files.put({contents: FS.readFile(name)}, name);
    }
    for (const name of storedFiles.keys()) {
        if (!now.has(name)) files.delete(name);
    }
    transaction.commit?.();  // works even if the page is about to close
    await completion(transaction);
    storedFiles = now;
}

let isSaving = false, isSaveRequested = false, isFailing = false, isNotified = false, retry = 0;
async function save() {
    isSaveRequested = true;
    if (isSaving) return;
    isSaving = true;
    await null;  // lets the game finish its current writes
    while (isSaveRequested && ownsSaves) {
        isSaveRequested = false;
        await withTimeout(write()).then(() => isNotified = isFailing = false, onFailure);
    }
    isSaving = false;
}
async function waitForSave() {
    while (isSaving) await wait(0.05);
}

/// Retries after a failed save: first immediately, then every 30 seconds. The player is notified only once.
function onFailure(problem) {
    database?.close();
    database = null;
    if (!isFailing) return isSaveRequested = isFailing = true;  // the browser may have closed the database
    console.error(problem);
    clearTimeout(retry);
    retry = setTimeout(save, 30000);
    isNotified ||= pauseWithMessage(say.full, say.play, save);
}

// Asks the browser not to delete the saves when disk space is low.
addEventListener('touchend', () => navigator.storage?.persist?.(), {once: true, capture: true});
