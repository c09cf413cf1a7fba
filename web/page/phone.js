// Adapts the game to phones and their browsers: display, Back button, touches and screen edges.
'use strict';

const isPhone = matchMedia('(pointer: coarse)').matches;
// Must be checked at the start, because a browser tab in full screen can't be told from an app.
const isApp = matchMedia('(display-mode: standalone), (display-mode: fullscreen)').matches;

// Measures the display's refresh rate (60 Hz, 75, 90, 120 …) as the mean of all frames without a gap before them. A
// busy browser may give two frames the same time.
const periods = [];
requestAnimationFrame(function look(last) {
    requestAnimationFrame(now => {
        if (now > last) periods.push((now - last) / 1000);
        if (periods.length < 50 && !hasStarted) look(now);
    });
});
Module.page.refreshPeriod = () => {
    const least = Math.min(...periods), close = periods.filter(period => period < least * 1.3);
    return least < 1 / 25 ? close.reduce((sum, period) => sum + period) / close.length : 1 / 60;
};

// Keeps the screen on when the game requests it. Browsers release the lock when the page is hidden, so it is renewed.
// Each call waits for the previous one. Otherwise, a lock that is granted too late would never be released.
let isAwake = false, lock = Promise.resolve();
Module.page.keepAwake = (now = isAwake) => {
    isAwake = now;
    lock = lock.then(async previous => {
        await previous?.release();
        return isAwake && !document.hidden ? navigator.wakeLock?.request('screen').catch(() => null) : null;
    });
};

/// Limits the resolution on phones, whose GPUs are too slow for all pixels of their display.
const kMostPoints = 1080 * 2400;
const realRatio = Object.getOwnPropertyDescriptor(window, 'devicePixelRatio').get;
Object.defineProperty(window, 'devicePixelRatio', {get: () => {
    const ratio = realRatio.call(window);
    return isPhone ? Math.min(ratio, Math.sqrt(kMostPoints / (innerWidth * innerHeight))) : ratio;
}});
Module.page.pixelsPerPoint = () => isPhone ? devicePixelRatio : 0;

// If the phone is held upright, the page is rotated (see page.css). The positions of canvas and touches are converted,
// so that the game always sees a landscape page.
const upright = matchMedia('(orientation: portrait) and (pointer: coarse)');
function boundsOf(element) {
    const seen = Element.prototype.getBoundingClientRect.call(element);
    return upright.matches ? new DOMRect(seen.top, innerWidth - seen.right, seen.height, seen.width) : seen;
}
canvas.getBoundingClientRect = () => boundsOf(canvas);
if (isPhone) {
    const [x, y] = ['clientX', 'clientY'].map(side => Object.getOwnPropertyDescriptor(Touch.prototype, side).get);
    Object.defineProperties(Touch.prototype, {
        clientX: {get() { return upright.matches ? y.call(this) : x.call(this); }},
        clientY: {get() { return upright.matches ? innerWidth - x.call(this) : y.call(this); }},
    });
}

// SDL doesn't notice when the window moves to a display with another pixel ratio, and iPhones may report a new size
// before the page has it. Without this check, the game would be blurred or distorted.
setInterval(() => {
    const {width, height} = boundsOf(canvas);
    const isWrong = (seen, drawn) => Math.abs(seen * devicePixelRatio / drawn - 1) > 0.01;
    if (isWrong(width, canvas.width) || isWrong(height, canvas.height)) dispatchEvent(new Event('resize'));
}, 500);

// Keys and Back don't reach the game while it is paused, except when they are released. The browser's own shortcuts,
// such as reload, zoom and full screen, never do.
const isBrowserShortcut = ({ctrlKey, altKey, metaKey, code}) => ctrlKey || altKey || metaKey || /^F\d/.test(code);
for (const event of ['keydown', 'keypress']) {
    addEventListener(event, e => (isPaused || isBrowserShortcut(e)) && e.stopImmediatePropagation(), {capture: true});
}
function pressKey(code, keyCode) {
    for (const type of ['keydown', 'keyup']) dispatchEvent(new KeyboardEvent(type, {code, key: code, keyCode}));
}

// iPads leave full screen when a finger moves down, as it does on the stick. GestureEvent only exists on iPads and
// iPhones.
const hasFullScreen = document.documentElement.requestFullscreen && !window.GestureEvent;

// Enters full screen, which browsers only allow right after a touch.
addEventListener('touchend', async () => {
    fillHistory();
    await wait(0.2);  // one touch can open a link or enter full screen, not both; links come first
    const isFullScreen = document.fullscreenElement || matchMedia('(display-mode: fullscreen)').matches;
    const isBusy = hasEnded || document.hidden || document.activeElement === writing;
    const isLate = navigator.userActivation?.isActive === false;
    if (!hasFullScreen || isFullScreen || isBusy || isLate) return;
    document.documentElement.requestFullscreen({navigationUI: 'hide'})
        .then(() => screen.orientation.lock('landscape')).catch(() => {});
}, {capture: true});

// Back should reach the game, not leave the page. So the page adds entries to its history, and Back removes one of
// them. Each touch adds the missing ones, because browsers skip entries that were added without a touch. In full
// screen, Back only makes the browser leave it, so this counts as Back, too. The exceptions are switching to another
// page, and the keyboard on some phones.
const kEntries = 10;
let hasEnded = false, wasAway = false;
function fillHistory() {
    wasAway = false;
    for (let step = history.state || 0; step < kEntries && !hasEnded;) history.pushState(++step, '');
}
addEventListener('popstate', () => {
    if (hasEnded) return;
    pressKey('Escape', 27);
    // Firefox skips all entries from the same touch at once. Without a new entry, the next Back would leave the game.
    if (!history.state) history.pushState(1, '');
});
addEventListener('fullscreenchange', async () => {
    if (document.fullscreenElement || hasEnded) return;
    await wait(0.3);
    if (!wasAway && document.hasFocus() && document.activeElement !== writing) pressKey('Escape', 27);
});

document.addEventListener('visibilitychange', () => {
    wasAway = true;
    Module.page.keepAwake();
});
// Phones may drop the WebGL context while the page is hidden, and usually restore it soon after the player returns. If
// that takes more than four seconds, the player is offered a restart, which is withdrawn if the context comes back.
canvas.addEventListener('webglcontextlost', async () => {
    for (let seen = 0; seen < 4; seen = document.hidden ? 0 : seen + 1) await wait(1);
    if (!canvas.getContext('webgl2').isContextLost()) return;
    showMessage(say.broken, say.again);
    canvas.addEventListener('webglcontextrestored', () => curtain.hidden = hasStarted, {once: true});
});
// The game is paused while it asks the player to turn the phone.
upright.addEventListener('change', () => dispatchEvent(new Event(upright.matches ? 'blur' : 'focus')));
find('upright').addEventListener('animationend', () => dispatchEvent(new Event('focus')));
for (const event of ['contextmenu', 'gesturestart', 'dblclick']) addEventListener(event, e => e.preventDefault());
// SDL calls preventDefault for each touch. Browsers log an error if it comes too late, which happens when the page is
// busy.
for (const event of ['touchstart', 'touchmove', 'touchend']) {
    addEventListener(event, e => { if (!e.cancelable) e.preventDefault = () => {}; }, {capture: true, passive: true});
}
// A touch that the phone cancels isn't a tap. SDL can't report this to the game, so the finger is moved far away and
// lifted there. These are plain events, because not every browser lets a page create a `TouchEvent`.
const idsOf = touches => [...touches].map(({identifier}) => identifier);
function cancelTouches(fingers) {
    const changedTouches = fingers.map(identifier => ({identifier, clientX: -99999, clientY: 0}));
    for (const type of ['touchmove', 'touchcancel']) {
        const event = new Event(type, {cancelable: true});
        canvas.dispatchEvent(Object.assign(event, {touches: [], targetTouches: [], changedTouches}));
    }
}
// If iPhones use a swipe from the edge themselves, they may never report that the finger was lifted, and the footballer
// would run on for ever. Such a finger is missing in the next touch event, and is then cancelled.
let fingers = [];
for (const event of ['touchstart', 'touchend', 'touchcancel']) {
    addEventListener(event, ({isTrusted, touches, changedTouches}) => {
        if (!isTrusted) return;
        const known = idsOf([...touches, ...changedTouches]), lost = fingers.filter(finger => !known.includes(finger));
        fingers = idsOf(touches);
        if (lost.length) cancelTouches(lost);
    }, {capture: true});
}
addEventListener('touchcancel', event => {
    if (!event.isTrusted) return;
    event.stopImmediatePropagation();
    cancelTouches(idsOf(event.changedTouches));
}, {capture: true});

// The insets are cached, because measuring them is slow. They also change without a new size, if the phone is turned
// upside down, so they are measured again every 0.5 s.
let insets = [0, 0, 0, 0], measured = '';
setInterval(() => measured = '', 500);
Module.page.insets = (width, height) => {
    const size = [width, height, innerWidth, innerHeight].join();
    if (measured === size) return insets;
    measured = size;
    const all = boundsOf(canvas), safe = boundsOf(find('safe'));
    const x = width / all.width, y = height / all.height;
    return insets = [safe.left * x, (all.bottom - safe.bottom) * y, (all.right - safe.right) * x, safe.top * y]
        .map(side => Math.max(0, Math.round(side)));
};

Module.page.ended = async () => {
    hasEnded = true;
    await waitForSave();
    if (history.state) history.go(-history.state);
    if (document.fullscreenElement) document.exitFullscreen();
    if (location.host === 'appassets.androidplatform.net') location = 'quit:';  // see web/android
    else if (isApp) window.close();  // tabs can't be closed by a script, and log an error
    showMessage('', say.play);
};
