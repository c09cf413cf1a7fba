// The speakers. The game mixes its sound part by part, and each is played where the last one ends.
'use strict';

const kSoon = 0.01, kLeastAhead = 0.06, kMostAhead = 0.35, kStart = 0.2, kPatience = 1;  // seconds
let speakers = null, game = null, timer = 0;
let filled = 0, mixed = 0;  // until when there is sound, and when some was last mixed, in the time of the speakers
let ahead = 0.25;           // to mix; the game is busiest when the player has just touched it for the first time
let missed = 0, expected = 0;  // until when nobody heard the game, and when somebody should again, in the time of the page
const expect = () => expected = performance.now() / 1000 + kStart;  // speakers need a moment: what begins meanwhile can wait

Module.page.openSound = (rate, channels, count, mix) => {
    game = {rate, channels, count, mix};
    hear();
};
Module.page.closeSound = () => {
    game = null;
    hear();
    speakers?.close();
};

function mixAhead() {
    const now = speakers?.currentTime || 0, pause = now - mixed;
    if (!pause) return miss();
    expect();
    // As far as the game was busy of late, so that a slow phone doesn't crackle while something opens. In play there is
    // less to do, and a kick is heard when it is seen.
    ahead = Math.min(Math.max(ahead - pause * 0.04, pause * 1.3 + 0.03, kLeastAhead), kMostAhead);
    mixed = now;
    filled = Math.max(filled, now + kSoon);
    for (; filled < now + ahead; filled += game.count / game.rate) {
        const part = speakers.createBuffer(game.channels, game.count, game.rate), source = speakers.createBufferSource();
        game.mix().forEach((samples, side) => part.copyToChannel(samples, side));
        source.buffer = part;
        source.connect(speakers.destination);
        source.start(filled);
    }
}

/// The game goes on while a call silences it, and before it is first touched. Its sounds go by then, too: else all of them
/// would be heard at once later.
function miss() {
    const now = performance.now() / 1000;
    if (now < expected) return;
    for (missed = Math.max(missed, now - kMostAhead); missed < now; missed += game.count / game.rate) game.mix();
}

/// Sounds are heard while the game is seen, and does not stand still. Otherwise nothing wakes the phone for them: behind
/// other apps, ours would go on.
function hear() {
    const isHeard = game && !document.hidden && !isStill;
    clearInterval(timer);
    if (isHeard) timer = setInterval(mixAhead, 15);
    if (!game || !speakers) return;
    expect();
    const change = isHeard ? speakers.resume() : speakers.suspend();
    change.catch(() => {});  // not while somebody calls
}
document.addEventListener('visibilitychange', hear);

// Browsers allow sound only when the player has just touched something. After a call, an alarm or another app, iPhones may
// leave speakers silent for good, which say that they play: only their time stands still. Then a touch brings new ones.
for (const event of ['touchend', 'mouseup', 'keydown']) {
    addEventListener(event, () => {
        const isSilent = performance.now() / 1000 > expected + kPatience && (speakers?.currentTime || 0) === mixed;
        if (!game || !isSilent) return;
        speakers?.close().catch(() => {});
        speakers = new AudioContext({sampleRate: game.rate, latencyHint: 'interactive'});
        filled = mixed = 0;
        hear();
    }, {capture: true});
}
