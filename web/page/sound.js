// The speakers. The game mixes its sound part by part, and each is played where the last one ends.
'use strict';

const kSoon = 0.01, kMostAhead = 0.15;  // seconds
let speakers = null, game = null, ahead = 0.06, filled = 0;  // until when there is sound, in the time of the speakers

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
    const now = speakers.currentTime;
    if (filled < now) {  // the game was busy for too long, and nothing was heard
        if (filled > 0) ahead = Math.min(ahead + 0.02, kMostAhead);
        filled = now + kSoon;
    }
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
