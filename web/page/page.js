// The page round the game: brings its files, starts it, and is the phone to it. The game itself calls only what stands in
// `Module.page`; see engine/device/web/Host.cpp.
'use strict';

const find = id => document.getElementById(id);
const canvas = find('canvas'), curtain = find('curtain'), bar = find('bar'), writing = find('writing');
const say = words[(navigator.languages || [navigator.language]).map(name => name.slice(0, 2))[0]] || words.en;
const isPhone = matchMedia('(pointer: coarse)').matches;
const wait = seconds => new Promise(done => setTimeout(done, seconds * 1000));

/// Says something instead of the game, with a button that goes on; by default, to a new start.
function stop(word, button, goOn = () => location.reload()) {
    curtain.hidden = false;
    bar.hidden = true;
    find('word').textContent = word;
    find('again').textContent = button;
    find('again').onclick = goOn;
}
function giveUp(word, problem) {
    if (problem) console.error(problem);
    stop(word, say.again);
    throw problem || word;
}

// ---- Files ----

/// How much there is to bring, and a share on top for the start itself.
const large = Object.keys(files).filter(name => /\.(wasm|data)$/.test(name));
const most = large.reduce((sum, name) => sum + files[name], 0) * 1.25;
async function count(response) {
    const reader = response.body.getReader(), chunks = [];
    for (let next; !(next = await reader.read()).done;) {
        bar.value += next.value.length / most;
        chunks.push(next.value);
    }
    return new Blob(chunks).arrayBuffer();
}
async function bring(name) {
    const response = await fetch(name);
    if (!response.ok) throw new Error(name + ': ' + response.status);
    return response;
}
async function bringProgram(name) {
    const response = await bring(name), copy = response.clone();
    const [program] = await Promise.all([WebAssembly.compileStreaming(response), count(copy)]);
    return program;
}

function canDraw() {
    const context = document.createElement('canvas').getContext('webgl2');
    context?.getExtension('WEBGL_lose_context')?.loseContext();
    return !!context;
}

// ---- Saves ----

/// Two tabs would overwrite what either has won: only one of them plays.
const tabs = new BroadcastChannel('keldar-football');
function lockSaves(options) {
    return new Promise(answer => navigator.locks.request('keldar-football', options, lock => {
        answer(!!lock);
        return lock && new Promise(() => {});  // as long as this page is there
    }).catch(() => location.reload()));  // another tab could not wait
}
async function takeSaves() {
    if (!navigator.locks || await lockSaves({ifAvailable: true})) return;
    await new Promise(here => stop(say.open, say.here, here));
    stop('', '');
    tabs.postMessage('leave');
    let isOurs = lockSaves({}).then(() => isOurs = true);
    await Promise.race([isOurs, wait(3)]);
    if (isOurs !== true) await lockSaves({steal: true});  // it sleeps, and has saved before
}
tabs.onmessage = async () => {
    if (!Module.calledRun) return;
    dispatchEvent(new Event('blur'));  // the game saves whenever the player turns away
    await wait(0.2);
    FS.syncfs(false, () => location.reload());
};

function openSaves() {
    const sync = IDBFS.syncfs;
    IDBFS.syncfs = (mount, isRead, done) => sync(mount, isRead, problem => {
        if (problem && !isRead) stop(say.full, say.play, () => curtain.hidden = true);
        done(problem);
    });
    FS.mkdir('/saves');
    FS.mount(IDBFS, {autoPersist: true}, '/saves');
    addRunDependency('saves');
    FS.syncfs(true, problem => problem ? giveUp(say.broken, problem) : removeRunDependency('saves'));
}

// ---- The start ----

let isThere = false;
var Module = {
    canvas,
    arguments: ['--data', '/saves', ...(new URLSearchParams(location.search).get('play') || '').split(' ').filter(Boolean)],
    preRun: [openSaves],
    postMainLoop: () => {  // after each picture
        if (!isThere) curtain.hidden = isThere = true;
    },
    onAbort: () => stop(say.broken, say.again),
    page: {},
};

// Nothing goes on after that in the game.
for (const event of ['error', 'unhandledrejection']) {
    addEventListener(event, ({error, reason}) => {
        const isGames = kind => kind && (error || reason) instanceof kind;
        if (isGames(WebAssembly.RuntimeError) || isGames(WebAssembly.Exception)) stop(say.broken, say.again);
    });
}

async function start() {
    if (typeof WebAssembly !== 'object' || !canDraw()) return stop(say.old, '');
    const parts = Promise.all([bringProgram('keldar-football.wasm'), bring('keldar-football.data').then(count)]);
    parts.catch(() => {});
    await takeSaves();
    curtain.hidden = bar.hidden = false;
    const [program, data] = await parts.catch(problem => giveUp(say.missing, problem));
    Module.getPreloadedPackage = () => data;
    Module.instantiateWasm = (imports, done) => {
        WebAssembly.instantiate(program, imports).then(instance => done(instance, program));
        return {};
    };
    const script = document.createElement('script');
    script.src = 'keldar-football.js';
    script.onerror = () => giveUp(say.missing);
    document.body.append(script);
    navigator.serviceWorker?.register('worker.js');
}

// ---- The phone ----

// Displays show 60 pictures a second, or 75, 90, 120 …: the mean of those that followed each other without a gap.
const periods = [];
requestAnimationFrame(function look(last) {
    requestAnimationFrame(now => {
        periods.push((now - last) / 1000);
        if (periods.length < 50 && !Module.calledRun) look(now);
    });
});
Module.page.refreshPeriod = () => {
    const least = Math.min(...periods), close = periods.filter(period => period < least * 1.3);
    return least < 1 / 25 ? close.reduce((sum, period) => sum + period) / close.length : 1 / 60;
};

// The game says when the screen must not go dark. A hidden page loses that, and asks again.
let isAwake = false, lock = null;
Module.page.keepAwake = async (now = isAwake) => {
    isAwake = now;
    await lock?.release();
    lock = isAwake && !document.hidden ? await navigator.wakeLock?.request('screen').catch(() => null) : null;
};

/// A phone's display has more points than it can draw well in time: about so many are enough for it.
const kMostPoints = 1080 * 2400;
const realRatio = Object.getOwnPropertyDescriptor(window, 'devicePixelRatio').get;
Object.defineProperty(window, 'devicePixelRatio', {get: () => {
    const ratio = realRatio.call(window);
    return isPhone ? Math.min(ratio, Math.sqrt(kMostPoints / (innerWidth * innerHeight))) : ratio;
}});

function press(code, keyCode) {
    for (const type of ['keydown', 'keyup']) dispatchEvent(new KeyboardEvent(type, {code, key: code, keyCode}));
}

/// What a browser allows only when the player has just touched something.
addEventListener('touchend', async () => {
    Module.SDL2?.audioContext?.resume();
    stockSteps();
    await wait(0.2);  // the game comes first: of full screen and a link that was tapped, only one is allowed
    const isWhole = document.fullscreenElement || matchMedia('(display-mode: fullscreen)').matches;
    if (isWhole || isOver || document.hidden || !document.documentElement.requestFullscreen) return;
    navigator.storage?.persist?.();
    document.documentElement.requestFullscreen({navigationUI: 'hide'})
        .then(() => screen.orientation.lock('landscape')).catch(() => {});
}, {capture: true});

// Back is the game's: it takes one of our own steps, and each touch fills them up. Browsers pass over those that were made
// without a touch. In full screen, Back first leaves that; but so does whoever turns to another page.
const kSteps = 10;
let isOver = false, wasAway = false;
function stockSteps() {
    wasAway = false;
    for (let step = history.state || 0; step < kSteps && !isOver;) history.pushState(++step, '');
}
addEventListener('popstate', () => isOver || press('Escape', 27));
addEventListener('fullscreenchange', async () => {
    if (document.fullscreenElement || isOver) return;
    await wait(0.3);
    if (!wasAway && document.hasFocus()) press('Escape', 27);
});

document.addEventListener('visibilitychange', () => {
    const sound = Module.SDL2?.audioContext;
    document.hidden ? sound?.suspend() : sound?.resume();
    wasAway = true;
    Module.page.keepAwake();
});
matchMedia('(orientation: portrait)').addEventListener('change', upright => {
    if (isPhone) dispatchEvent(new Event(upright.matches ? 'blur' : 'focus'));
});
for (const event of ['contextmenu', 'gesturestart', 'dblclick']) addEventListener(event, e => e.preventDefault());

let insets = [0, 0, 0, 0];
Module.page.insets = (width, height) => {
    const all = canvas.getBoundingClientRect(), safe = find('safe').getBoundingClientRect();
    if (innerWidth < innerHeight) return insets;
    const x = width / all.width, y = height / all.height;
    return insets = [safe.left * x, (all.bottom - safe.bottom) * y, (all.right - safe.right) * x, safe.top * y]
        .map(side => Math.max(0, Math.round(side)));
};

Module.page.ended = () => {
    isOver = true;
    if (history.state) history.go(-history.state);
    if (document.fullscreenElement) document.exitFullscreen();
    window.close();  // works for an app on the home screen
    stop('', say.play);
};

// ---- Writing ----

// A phone's keyboard tells no keys, but what has become of the text: the game gets the keys that make the same of it.
let written = '', writtenAt = 0;
Module.page.openKeyboard = (x, y, width, height, text) => {
    Object.assign(writing.style, {left: x + 'px', top: y + 'px', width: width + 'px', height: height + 'px'});
    const isOpen = document.activeElement === writing;
    if (!isOpen || (performance.now() - writtenAt > 300 && writing.value !== text)) writing.value = written = text;
    if (!isOpen) writing.focus();
};
Module.page.closeKeyboard = () => writing.blur();
writing.addEventListener('input', () => {
    const before = [...written], now = [...writing.value];
    let same = 0;
    while (same < before.length && before[same] === now[same]) ++same;
    for (const _ of before.slice(same)) press('Backspace', 8);
    for (const letter of now.slice(same)) {
        dispatchEvent(new KeyboardEvent('keypress', {key: letter, charCode: letter.codePointAt(0)}));
    }
    written = writing.value;
    writtenAt = performance.now();
});
const endWriting = () => document.activeElement === writing && press('Enter', 13);
for (const type of ['keydown', 'keyup', 'keypress']) {
    writing.addEventListener(type, event => {
        event.stopPropagation();
        if (type === 'keydown' && (event.key === 'Enter' || event.key === 'Escape')) endWriting();
    });
}
// Most browsers move the page until the field is in sight; where one does not, the game moves. Who closes the keyboard has
// finished.
let seen = 0;
function followKeyboard() {
    const {height, offsetTop} = visualViewport, isWriting = document.activeElement === writing;
    const covered = isWriting ? writing.getBoundingClientRect().bottom + 8 - offsetTop - height : 0;
    canvas.style.transform = covered > 0 ? `translateY(${-covered}px)` : '';
    if (height > seen && height > innerHeight * 0.9) endWriting();
    seen = height;
}
for (const event of ['resize', 'scroll']) visualViewport?.addEventListener(event, followKeyboard);
writing.addEventListener('blur', followKeyboard);

start();
