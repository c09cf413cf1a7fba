// The phone round the game: its display, its buttons, touches and edges.
'use strict';

const isPhone = matchMedia('(pointer: coarse)').matches;
// Asked now: later, a tab in full screen looks the same.
const isApp = matchMedia('(display-mode: standalone), (display-mode: fullscreen)').matches;

// Displays show 60 pictures a second, or 75, 90, 120 …: the mean of those that followed each other without a gap. A busy
// browser may give two of them the same time.
const periods = [];
requestAnimationFrame(function look(last) {
    requestAnimationFrame(now => {
        if (now > last) periods.push((now - last) / 1000);
        if (periods.length < 50 && !isThere) look(now);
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
Module.page.pixelsPerPoint = () => isPhone ? devicePixelRatio : 0;

// Held upright, the page lies on its side (see page.css). The game knows nothing of it: it is told where canvas and fingers
// would be on a phone whose browser turns its pages.
const upright = matchMedia('(orientation: portrait) and (pointer: coarse)');
function place(element) {
    const seen = Element.prototype.getBoundingClientRect.call(element);
    return upright.matches ? new DOMRect(seen.top, innerWidth - seen.right, seen.height, seen.width) : seen;
}
canvas.getBoundingClientRect = () => place(canvas);
if (isPhone) {
    const [x, y] = ['clientX', 'clientY'].map(side => Object.getOwnPropertyDescriptor(Touch.prototype, side).get);
    Object.defineProperties(Touch.prototype, {
        clientX: {get() { return upright.matches ? y.call(this) : x.call(this); }},
        clientY: {get() { return upright.matches ? innerWidth - x.call(this) : y.call(this); }},
    });
}

// SDL hears nothing of a move to a sharper display, which changes no size, and iPhones may tell of a new size before the page
// has it: the game would draw on with too few points, or distorted.
setInterval(() => {
    const {width, height} = place(canvas), isWrong = (seen, drawn) => Math.abs(seen * devicePixelRatio / drawn - 1) > 0.01;
    if (isWrong(width, canvas.width) || isWrong(height, canvas.height)) dispatchEvent(new Event('resize'));
}, 500);

// While the game stands still, keys and Back don't reach it. It may hear that one is let go. Those of the browser never do:
// to load the page anew, to zoom, to fill the screen.
const isBrowsers = ({ctrlKey, altKey, metaKey, code}) => ctrlKey || altKey || metaKey || /^F\d/.test(code);
for (const event of ['keydown', 'keypress']) {
    addEventListener(event, e => (isStill || isBrowsers(e)) && e.stopImmediatePropagation(), {capture: true});
}
function press(code, keyCode) {
    for (const type of ['keydown', 'keyup']) dispatchEvent(new KeyboardEvent(type, {code, key: code, keyCode}));
}

// iPads leave full screen when a finger moves down, as it does on the stick. Only they and iPhones know this event.
const canFill = document.documentElement.requestFullscreen && !window.GestureEvent;

/// What a browser allows only when the player has just touched something.
addEventListener('touchend', async () => {
    stockSteps();
    await wait(0.2);  // the game comes first: of full screen and a link that was tapped, only one is allowed
    const isWhole = document.fullscreenElement || matchMedia('(display-mode: fullscreen)').matches;
    const isBusy = isOver || document.hidden || document.activeElement === writing;
    const isLate = navigator.userActivation?.isActive === false;
    if (!canFill || isWhole || isBusy || isLate) return;
    document.documentElement.requestFullscreen({navigationUI: 'hide'})
        .then(() => screen.orientation.lock('landscape')).catch(() => {});
}, {capture: true});

// Back is the game's: it takes one of our own steps, and each touch fills them up. Browsers pass over those that were made
// without a touch. In full screen, Back first leaves that; but so does whoever turns to another page, and on some phones the
// keyboard.
const kSteps = 10;
let isOver = false, wasAway = false;
function stockSteps() {
    wasAway = false;
    for (let step = history.state || 0; step < kSteps && !isOver;) history.pushState(++step, '');
}
addEventListener('popstate', () => {
    if (isOver) return;
    press('Escape', 27);
    // Firefox passes over all steps of a touch at once, and the next Back would leave the game: one more leads here again.
    if (!history.state) history.pushState(1, '');
});
addEventListener('fullscreenchange', async () => {
    if (document.fullscreenElement || isOver) return;
    await wait(0.3);
    if (!wasAway && document.hasFocus() && document.activeElement !== writing) press('Escape', 27);
});

document.addEventListener('visibilitychange', () => {
    wasAway = true;
    Module.page.keepAwake();
});
// A phone may take away all that was drawn while the player is elsewhere, and gives it back soon after he returns. Where
// it doesn't, only a new start helps; but some need long.
canvas.addEventListener('webglcontextlost', async () => {
    for (let seen = 0; seen < 4; seen = document.hidden ? 0 : seen + 1) await wait(1);
    if (!canvas.getContext('webgl2').isContextLost()) return;
    stop(say.broken, say.again);
    canvas.addEventListener('webglcontextrestored', () => curtain.hidden = isThere, {once: true});
});
// The game waits while the player is asked to turn his phone.
upright.addEventListener('change', () => dispatchEvent(new Event(upright.matches ? 'blur' : 'focus')));
find('upright').addEventListener('animationend', () => dispatchEvent(new Event('focus')));
for (const event of ['contextmenu', 'gesturestart', 'dblclick']) addEventListener(event, e => e.preventDefault());
// SDL cancels each touch, and browsers complain if one can't be: a busy page has taken too long to answer.
for (const event of ['touchstart', 'touchmove', 'touchend']) {
    addEventListener(event, e => { if (!e.cancelable) e.preventDefault = () => {}; }, {capture: true, passive: true});
}
// A touch that the phone takes back is no tap. SDL can't tell the game so: for it, the finger goes far away and is lifted
// there. Not every browser lets a page make a real `TouchEvent`.
const namesOf = touches => [...touches].map(({identifier}) => identifier);
function takeBack(fingers) {
    const changedTouches = fingers.map(identifier => ({identifier, clientX: -99999, clientY: 0}));
    for (const type of ['touchmove', 'touchcancel']) {
        const told = new Event(type, {cancelable: true});
        canvas.dispatchEvent(Object.assign(told, {touches: [], targetTouches: [], changedTouches}));
    }
}
// iPhones may keep a swipe from the edge for themselves and never tell that its finger was lifted: the footballer would run
// on for ever. The next touch no longer knows of it.
let fingers = [];
for (const event of ['touchstart', 'touchend', 'touchcancel']) {
    addEventListener(event, ({isTrusted, touches, changedTouches}) => {
        if (!isTrusted) return;
        const known = namesOf([...touches, ...changedTouches]), lost = fingers.filter(finger => !known.includes(finger));
        fingers = namesOf(touches);
        if (lost.length) takeBack(lost);
    }, {capture: true});
}
addEventListener('touchcancel', event => {
    if (!event.isTrusted) return;
    event.stopImmediatePropagation();
    takeBack(namesOf(event.changedTouches));
}, {capture: true});

// To measure them takes long. Whoever turns his phone upside down changes them, but no size.
let insets = [0, 0, 0, 0], measured = '';
setInterval(() => measured = '', 500);
Module.page.insets = (width, height) => {
    const size = [width, height, innerWidth, innerHeight].join();
    if (measured === size) return insets;
    measured = size;
    const all = place(canvas), safe = place(find('safe'));
    const x = width / all.width, y = height / all.height;
    return insets = [safe.left * x, (all.bottom - safe.bottom) * y, (all.right - safe.right) * x, safe.top * y]
        .map(side => Math.max(0, Math.round(side)));
};

Module.page.ended = async () => {
    isOver = true;
    await saved();
    if (history.state) history.go(-history.state);
    if (document.fullscreenElement) document.exitFullscreen();
    if (location.host === 'appassets.androidplatform.net') location = 'quit:';  // see web/android
    else if (isApp) window.close();  // a tab would not, and complain
    stop('', say.play);
};
