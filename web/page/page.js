// The page round the game: brings its files and starts it. The game itself calls only what stands in `Module.page`; see
// phone.js, keyboard.js and sound.js.
'use strict';

const find = id => document.getElementById(id);
const canvas = find('canvas'), curtain = find('curtain'), bar = find('bar');
const wait = seconds => new Promise(done => setTimeout(done, seconds * 1000));

/// To a new start with the server's scripts and style: those that the browser has kept may be of another version.
async function startAnew() {
    const parts = [...document.querySelectorAll('script[src], link[rel=stylesheet]')]
        .map(({src, href}) => fetch(src || href, {cache: 'no-cache'}));
    await Promise.race([Promise.allSettled(parts), wait(3)]);
    location.reload();
    await new Promise(() => {});  // nothing goes on here
}
/// Whether the server has another version by now than that of the scripts here.
async function isOutdated() {
    const list = await fetch('files.js', {cache: 'no-cache'}).then(response => response.text(), () => '');
    return list.startsWith('const version') && !list.includes(version);
}
/// Says something instead of the game, with a button that goes on; by default, to a new start.
function stop(word, button, goOn = startAnew) {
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
    addEventListener('online', startAnew);
    throw problem || word;
}

// ---- Files ----

/// How much there is to bring, and a share on top for the start itself.
const large = Object.keys(files).filter(name => /\.(wasm|txt)$/.test(name));
const most = large.reduce((sum, name) => sum + files[name].size, 0) * 1.25;
const come = {};  // how much of each has come
async function count(name, response) {
    const reader = response.body.getReader(), chunks = [];
    come[name] = 0;
    for (let next; !(next = await reader.read()).done;) {
        come[name] += next.value.length;
        bar.value = large.reduce((sum, name) => sum + (come[name] || 0), 0) / most;
        chunks.push(next.value);
    }
    // Something else may come in its place: half of it, a hotel's page, another version.
    if (come[name] !== files[name].size) {
        if (await isOutdated()) await startAnew();
        throw new Error(`${name}: ${come[name]} bytes`);
    }
    return new Blob(chunks).arrayBuffer();
}
/// Asks for a file until `take` could use it, but not for ever: trains have tunnels. Answers what `take` made of it.
async function bring(name, take = count) {
    for (let pause = 1;; pause *= 2) {
        try {
            const response = await fetch(name, {cache: 'no-cache'});  // of the version that the server has now
            if (!response.ok) throw new Error(name + ': ' + response.status);
            return await take(name, response);
        } catch (problem) {
            if (pause > 4 || problem instanceof WebAssembly.CompileError) throw problem;
            await wait(pause);
        }
    }
}
async function compile(name, response) {
    const whole = count(name, response.clone());
    whole.catch(() => {});
    return WebAssembly.compileStreaming(response).catch(async problem => {
        const bytes = await whole;
        if (problem instanceof WebAssembly.CompileError) throw problem;
        return WebAssembly.compile(bytes);  // the server calls it by a wrong type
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

/// Developers may start the game with options, on their own machine. Elsewhere these may stand in a stranger's link, and
/// some write over files.
const isDevelopers = ['localhost', '127.0.0.1'].includes(location.hostname);
const asked = isDevelopers && new URLSearchParams(location.search).get('play') || '';

let isThere = false, isDrawing = false;
var Module = {
    canvas,
    arguments: ['--data', '/saves', ...asked.split(' ').filter(Boolean)],
    preRun: [],
    preMainLoop: () => {  // before each picture
        isDrawing = true;
    },
    postMainLoop: () => {
        isDrawing = false;
        if (!isThere) curtain.hidden = isThere = true;
    },
    postRun: () => {  // a game that runs has no status yet
        if (EXITSTATUS) stop(say.broken, say.again);
    },
    page: {},
};

// Nothing goes on after that in the game. If it breaks before its first picture, it starts anew by itself, once: WebKit's
// compiler now and then loses a value in a loop, and the next start is fine.
const isFirstTry = performance.getEntriesByType('navigation')[0]?.type === 'navigate';
const isCrash = problem => [WebAssembly.RuntimeError, WebAssembly.Exception].some(kind => kind && problem instanceof kind);
for (const event of ['error', 'unhandledrejection']) {
    addEventListener(event, ({error, reason}) => {
        if (!isDrawing && !isCrash(error || reason)) return;
        if (isThere || !isFirstTry) return stop(say.broken, say.again);
        startAnew();
    });
}

async function start() {
    if (!window.WebAssembly || !window.BroadcastChannel) return stop(say.old, '');
    const parts = Promise.all([bring('keldar-football.wasm', compile), bring('keldar-football.txt'),
        bring('keldar-football.js')]);  // so that the browser has it when it is asked for
    parts.catch(() => {});
    if (!canDraw()) return stop(say.old, '');  // asked while files are on their way: the answer takes a while
    await openSaves();
    curtain.hidden = bar.hidden = false;
    const [program, data] = await parts
        .catch(problem => giveUp(problem instanceof WebAssembly.CompileError ? say.old : say.missing, problem));
    Module.getPreloadedPackage = () => data;
    Module.instantiateWasm = (imports, done) => {
        WebAssembly.instantiate(program, imports).then(instance => {
            rehearse(program);  // not before: the game comes first where memory is scarce
            done(instance, program);
        }).catch(problem => {
            if (isCrash(problem)) throw problem;
            giveUp(say.missing, problem);  // the files are of two versions
        });
        return {};
    };
    const script = document.createElement('script');
    script.src = 'keldar-football.js';
    script.onerror = () => giveUp(say.missing);
    document.body.append(script);
    navigator.serviceWorker?.register('worker.js', {updateViaCache: 'none'}).catch(() => {});  // then it needs a network
}

start();
