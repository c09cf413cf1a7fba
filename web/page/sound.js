// The speakers. The game mixes its sound part by part, and each is played where the last one ends.
'use strict';

const kSoon = 0.01, kLeastAhead = 0.06, kMostAhead = 0.35;  // seconds
let speakers = null, game = null;
let filled = 0, mixed = 0;  // until when there is sound, and when some was last mixed, in the time of the speakers
let ahead = 0.25;           // to mix; the game is busiest when the player has just touched it for the first time

Module.page.openSound = (rate, channels, count, mix) => {
    game = {rate, channels, count, mix};
    setInterval(mixAhead, 15);
};
Module.page.closeSound = () => {
    game = null;
    speakers?.close();
};

function mixAhead() {
    if (!game || speakers?.state !== 'running') return;
    const now = speakers.currentTime, pause = now - mixed;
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

/// Sounds are heard while the game is seen, and does not stand still.
function hear() {
    if (!game || !speakers) return;
    const change = document.hidden || isStill ? speakers.suspend() : speakers.resume();
    change.catch(() => {});  // not while somebody calls: the next touch asks again
}
document.addEventListener('visibilitychange', hear);

// Browsers allow sound only when the player has just touched something, and phones may have silenced it for a call.
for (const event of ['touchend', 'mouseup', 'keydown']) {
    addEventListener(event, () => {
        if (game) speakers ??= new AudioContext({sampleRate: game.rate, latencyHint: 'interactive'});
        if (speakers?.state !== 'running') hear();
    }, {capture: true});
}
