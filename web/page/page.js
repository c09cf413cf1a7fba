// The page round the game: brings its files, starts it, and is the phone to it. The game itself calls only what stands in
// `Module.page`; see engine/device/web/Host.cpp.
'use strict';

const find = id => document.getElementById(id);
const canvas = find('canvas'), curtain = find('curtain'), bar = find('bar'), writing = find('writing');
const isPhone = matchMedia('(pointer: coarse)').matches;
// Asked now: later, a tab in full screen looks the same.
const isApp = matchMedia('(display-mode: standalone), (display-mode: fullscreen)').matches;
const wait = seconds => new Promise(done => setTimeout(done, seconds * 1000));

/// Says something instead of the game, with a button that goes on; by default, to a new start.
function stop(word, button, goOn = () => location.reload()) {
    curtain.hidden = false;
    bar.hidden = true;
    find('word').textContent = word;
    find('again').textContent = button;
    find('again').onclick = goOn;
}
/// Says something in the middle of the game, which stands still below it. False if there is nothing to be seen yet.
let isStill = false;
function interrupt(word, button, then) {
    if (!curtain.hidden) return false;
    const stand = still => {
        isStill = still;
        still ? Module.pauseMainLoop() : Module.resumeMainLoop();
        hear();
    };
    stop(word, button, () => {
        curtain.hidden = true;
        stand(false);
        then();
    });
    stand(true);
    return true;
}
function giveUp(word, problem) {
    if (problem) console.error(problem);
    stop(word, say.again);
    throw problem || word;
}

// ---- Files ----

/// How much there is to bring, and a share on top for the start itself.
const large = Object.keys(files).filter(name => /\.(wasm|data)$/.test(name));
const most = large.reduce((sum, name) => sum + files[name].size, 0) * 1.25;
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
    const response = await bring(name), whole = count(response.clone());
    whole.catch(() => {});
    return WebAssembly.compileStreaming(response).catch(async problem => {
        if (problem instanceof WebAssembly.CompileError) throw problem;
        return WebAssembly.compile(await whole);  // the server calls it by a wrong type
    });
}

/// Some browsers compile a function only when it is called for the first time, and then everybody waits. What a worker has
/// called is there for the page, too: so one calls them all, ahead of the game.
function rehearse(program, from = 0) {
    if (!navigator.userAgentData) return;  // others gain little by it, and one took the calls for a crash
    const stage = new Worker('rehearsal.js');
    let patience;
    const end = () => {
        clearTimeout(patience);
        stage.terminate();
    };
    stage.onerror = end;
    stage.onmessage = ({data: next}) => {
        clearTimeout(patience);
        if (!next) return end();
        patience = setTimeout(() => {  // a function may never end: on with those behind it
            end();
            rehearse(program, next);
        }, 3000);
    };
    stage.postMessage({program, from});
}

function canDraw() {
    const context = document.createElement('canvas').getContext('webgl2');
    context?.getExtension('WEBGL_lose_context')?.loseContext();
    return !!context;
}

// ---- The start ----

let isThere = false;
var Module = {
    canvas,
    arguments: ['--data', '/saves', ...(new URLSearchParams(location.search).get('play') || '').split(' ').filter(Boolean)],
    preRun: [],
    postMainLoop: () => {  // after each picture
        if (!isThere) curtain.hidden = isThere = true;
    },
    onAbort: () => stop(say.broken, say.again),
    postRun: () => {  // a game that runs has no status yet
        if (EXITSTATUS) stop(say.broken, say.again);
    },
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
    if (!window.WebAssembly || !window.BroadcastChannel || !canDraw()) return stop(say.old, '');
    const parts = Promise.all([bringProgram('keldar-football.wasm'), bring('keldar-football.data').then(count),
        bring('keldar-football.js').then(script => script.text())]);  // so that the browser has it when it is asked for
    parts.catch(() => {});
    await openSaves();
    curtain.hidden = bar.hidden = false;
    const [program, data] = await parts
        .catch(problem => giveUp(problem instanceof WebAssembly.CompileError ? say.old : say.missing, problem));
    Module.getPreloadedPackage = () => data;
    Module.instantiateWasm = (imports, done) => {
        WebAssembly.instantiate(program, imports).then(instance => {
            rehearse(program);  // not before: the game comes first where memory is scarce
            done(instance, program);
        }).catch(problem => giveUp(say.missing, problem));  // the files are of two versions
        return {};
    };
    const script = document.createElement('script');
    script.src = 'keldar-football.js';
    script.onerror = () => giveUp(say.missing);
    document.body.append(script);
    navigator.serviceWorker?.register('worker.js', {updateViaCache: 'none'}).catch(() => {});  // then it needs a network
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

// While the game stands still, keys and Back don't reach it. It may hear that one is let go.
for (const event of ['keydown', 'keypress']) {
    addEventListener(event, e => isStill && e.stopImmediatePropagation(), {capture: true});
}
function press(code, keyCode) {
    for (const type of ['keydown', 'keyup']) dispatchEvent(new KeyboardEvent(type, {code, key: code, keyCode}));
}

/// What a browser allows only when the player has just touched something.
addEventListener('touchend', async () => {
    stockSteps();
    await wait(0.2);  // the game comes first: of full screen and a link that was tapped, only one is allowed
    const isWhole = document.fullscreenElement || matchMedia('(display-mode: fullscreen)').matches;
    const isBusy = isOver || document.hidden || document.activeElement === writing;
    const isLate = navigator.userActivation?.isActive === false;
    if (isWhole || isBusy || isLate || !document.documentElement.requestFullscreen) return;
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
    wasAway = true;
    Module.page.keepAwake();
});
// A phone may take away all that was drawn while the player is elsewhere, and gives it back when he returns. Where it
// doesn't, only a new start helps.
canvas.addEventListener('webglcontextlost', async () => {
    do await wait(3); while (document.hidden);
    if (canvas.getContext('webgl2').isContextLost()) stop(say.broken, say.again);
});
matchMedia('(orientation: portrait)').addEventListener('change', upright => {
    if (isPhone) dispatchEvent(new Event(upright.matches ? 'blur' : 'focus'));
});
for (const event of ['contextmenu', 'gesturestart', 'dblclick']) addEventListener(event, e => e.preventDefault());
// A touch that the phone takes back is no tap. SDL can't tell the game so: for it, the finger goes far away and is lifted
// there. Not every browser lets a page make a real `TouchEvent`.
addEventListener('touchcancel', event => {
    if (!event.isTrusted) return;
    event.stopImmediatePropagation();
    const changedTouches = [...event.changedTouches].map(({identifier}) => ({identifier, clientX: -99999, clientY: 0}));
    for (const type of ['touchmove', 'touchcancel']) {
        const told = new Event(type, {cancelable: true});
        event.target.dispatchEvent(Object.assign(told, {touches: [], targetTouches: [], changedTouches}));
    }
}, {capture: true});

// To measure them takes long. Whoever turns his phone upside down changes them, but no size.
let insets = [0, 0, 0, 0], measured = '';
setInterval(() => measured = '', 500);
Module.page.insets = (width, height) => {
    const size = [width, height, innerWidth, innerHeight].join();
    if (measured === size) return insets;
    measured = size;
    const all = canvas.getBoundingClientRect(), safe = find('safe').getBoundingClientRect();
    if (innerWidth < innerHeight) return insets;
    const x = width / all.width, y = height / all.height;
    return insets = [safe.left * x, (all.bottom - safe.bottom) * y, (all.right - safe.right) * x, safe.top * y]
        .map(side => Math.max(0, Math.round(side)));
};

Module.page.ended = async () => {
    isOver = true;
    await saved();
    if (history.state) history.go(-history.state);
    if (document.fullscreenElement) document.exitFullscreen();
    if (isApp) window.close();  // a tab would not, and complain
    stop('', say.play);
};

// ---- Writing ----

// A phone's keyboard tells no keys, but what has become of the text: the game gets the keys that make the same of it.
// Some phones open it only while a finger is lifted, so the game tells beforehand that one lies on a text field.
let written = '', writtenAt = 0, isOffered = false;
Module.page.placeKeyboard = (isOpening, x, y, width, height, text) => {
    isOffered = !isOpening;
    Object.assign(writing.style, {left: x + 'px', top: y + 'px', width: width + 'px', height: height + 'px'});
    const isOpen = document.activeElement === writing;
    if (!isOpen || (performance.now() - writtenAt > 300 && writing.value !== text)) writing.value = written = text;
    if (!isOpen && isOpening) writing.focus();
};
Module.page.closeKeyboard = () => {
    isOffered = false;
    writing.blur();
};
addEventListener('touchend', () => isOffered && writing.focus(), {capture: true});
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
writing.addEventListener('blur', () => {
    scrollTo(0, 0);  // some phones leave the page where they moved it
    followKeyboard();
});

start();
