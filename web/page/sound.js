// Plays the game's sound. The game mixes it in chunks, and each chunk is scheduled to start when the previous one ends.
'use strict';

const kSoon = 0.01, kLeastAhead = 0.06, kMostAhead = 0.35, kStart = 0.2, kPatience = 1;  // seconds
let speakers = null, game = null, timer = 0;
let scheduledUntil = 0, lastMix = 0;     // in the time of the AudioContext
let ahead = 0.25;                        // seconds to mix in advance; high at first, because the game is busiest then
let discardedUntil = 0, expectedAt = 0;  // in the time of the page; speakers should be running at `expectedAt`
const expectSpeakers = () => expectedAt = performance.now() / 1000 + kStart;  // sound waits until then

Module.page.openSound = (rate, channels, count, mix) => {
    game = {rate, channels, count, mix};
    updateSpeakers();
};
Module.page.closeSound = () => {
    game = null;
    updateSpeakers();
    speakers?.close();
};

function mixAhead() {
    const now = speakers?.currentTime || 0, pause = now - lastMix;
    if (!pause) return discardSound();
    expectSpeakers();
    // Mixes further ahead after long frames, so that the sound doesn't crackle on a slow phone while something loads.
    // In play, frames are short, so kicks are heard without delay.
    ahead = Math.min(Math.max(ahead - pause * 0.04, pause * 1.3 + 0.03, kLeastAhead), kMostAhead);
    lastMix = now;
    scheduledUntil = Math.max(scheduledUntil, now + kSoon);
    for (; scheduledUntil < now + ahead; scheduledUntil += game.count / game.rate) {
        const part = speakers.createBuffer(game.channels, game.count, game.rate), source = speakers.createBufferSource();
        game.mix().forEach((samples, side) => part.copyToChannel(samples, side));
        source.buffer = part;
        source.connect(speakers.destination);
        source.start(scheduledUntil);
    }
}

/// Discards sound while the speakers are off: during a phone call, and before the first touch. Otherwise, all of it
/// would be played at once later.
function discardSound() {
    const now = performance.now() / 1000;
    if (now < expectedAt) return;
    discardedUntil = Math.max(discardedUntil, now - kMostAhead);
    for (; discardedUntil < now; discardedUntil += game.count / game.rate) game.mix();
}

/// Plays sound only while the game is visible and not paused. Otherwise, it would continue in the background and keep
/// the phone awake.
function updateSpeakers() {
    const isAudible = game && !document.hidden && !isPaused;
    clearInterval(timer);
    if (isAudible) timer = setInterval(mixAhead, 15);
    if (!game || !speakers) return;
    expectSpeakers();
    const change = isAudible ? speakers.resume() : speakers.suspend();
    change.catch(() => {});  // fails during a phone call
}
document.addEventListener('visibilitychange', updateSpeakers);

// Browsers only allow sound after a touch. After a call, an alarm or another app, iPhones may leave an AudioContext
// silent for good: it claims to be running, but its time stands still. The next touch then replaces it.
for (const event of ['touchend', 'mouseup', 'keydown']) {
    addEventListener(event, () => {
        const isSilent = performance.now() / 1000 > expectedAt + kPatience && (speakers?.currentTime || 0) === lastMix;
        if (!game || !isSilent) return;
        speakers?.close().catch(() => {});
        speakers = new AudioContext({sampleRate: game.rate, latencyHint: 'interactive'});
        scheduledUntil = lastMix = 0;
        updateSpeakers();
    }, {capture: true});
}
