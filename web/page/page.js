// Loads the game's files and starts it. The game itself only calls the functions in `Module.page`; see phone.js,
// keyboard.js and sound.js.
'use strict';

const find = id => document.getElementById(id);
const canvas = find('canvas'), curtain = find('curtain'), bar = find('bar');
const wait = seconds => new Promise(done => setTimeout(done, seconds * 1000));

/// Reloads the page with the server's current scripts and styles, because those in the browser's cache may be outdated.
async function restart() {
    const parts = [...document.querySelectorAll('script[src], link[rel=stylesheet]')]
        .map(({src, href}) => fetch(src || href, {cache: 'no-cache'}));
    await Promise.race([Promise.allSettled(parts), wait(3)]);
    location.reload();
    await new Promise(() => {});  // the caller must not continue
}
/// Whether the server has another version than the one that these scripts belong to.
async function isOutdated() {
    const list = await fetch('files.js', {cache: 'no-cache'}).then(response => response.text(), () => '');
    return list.startsWith('const version') && !list.includes(version);
}
/// Shows a message instead of the game, with a button. By default, the button restarts the game.
function showMessage(text, button, onClick = restart) {
    curtain.hidden = false;
    bar.hidden = true;
    find('word').textContent = text;
    find('again').textContent = button;
    find('again').onclick = onClick;
}
/// Pauses the game and shows a message. Returns false if the game isn't visible yet.
let isPaused = false;
function pauseWithMessage(text, button, then) {
    if (!curtain.hidden) return false;
    const setPaused = paused => {
        isPaused = paused;
        paused ? Module.pauseMainLoop() : Module.resumeMainLoop();
        updateSpeakers();
    };
    showMessage(text, button, () => {
        curtain.hidden = true;
        setPaused(false);
        then();
    });
    setPaused(true);
    return true;
}
function abortStart(text, problem) {
    if (problem) console.error(problem);
    showMessage(text, say.again);
    addEventListener('online', restart);
    throw problem || text;
}

// ---- Files ----

// The bytes to load. The start itself counts as another 25 %.
const large = Object.keys(files).filter(name => /\.(wasm|txt)$/.test(name));
const totalSize = large.reduce((sum, name) => sum + files[name].size, 0) * 1.25;
const loaded = {};  // bytes loaded so far, by file
async function receive(name, response) {
    const reader = response.body.getReader(), chunks = [];
    loaded[name] = 0;
    for (let next; !(next = await reader.read()).done;) {
        loaded[name] += next.value.length;
        bar.value = large.reduce((sum, name) => sum + (loaded[name] || 0), 0) / totalSize;
        chunks.push(next.value);
    }
    // The response may be incomplete, the login page of a Wi-Fi network, or another version of the file.
    if (loaded[name] !== files[name].size) {
        if (await isOutdated()) await restart();
        throw new Error(`${name}: ${loaded[name]} bytes`);
    }
    return new Blob(chunks).arrayBuffer();
}
/// Loads a file and returns the result of `take`. Retries a few times, because phones lose their connection in tunnels.
async function load(name, take = receive) {
    for (let pause = 1;; pause *= 2) {
        try {
            const response = await fetch(name, {cache: 'no-cache'});  // the server's current version
            if (!response.ok) throw new Error(name + ': ' + response.status);
            return await take(name, response);
        } catch (problem) {
            if (pause > 4 || problem instanceof WebAssembly.CompileError) throw problem;
            await wait(pause);
        }
    }
}
async function compile(name, response) {
    const whole = receive(name, response.clone());
    whole.catch(() => {});
    return WebAssembly.compileStreaming(response).catch(async problem => {
        const bytes = await whole;
        if (problem instanceof WebAssembly.CompileError) throw problem;
        return WebAssembly.compile(bytes);  // the server sends a wrong MIME type
    });
}

/// Some browsers only compile a function when it is first called, which makes the game stutter. Functions called in a
/// worker are compiled for the page, too, so a worker calls all of them in advance.
function precompile(program, from = 0) {
    if (!navigator.userAgentData) return;  // other browsers gain little, and one treated the calls as a crash
    const worker = new Worker('rehearsal.js');
    let timeout;
    const endWorker = () => {
        clearTimeout(timeout);
        worker.terminate();
    };
    worker.onerror = endWorker;
    worker.onmessage = ({data: next}) => {
        clearTimeout(timeout);
        if (!next) return endWorker();
        timeout = setTimeout(() => {  // this function doesn't return: continue with the next ones
            endWorker();
            precompile(program, next);
        }, 3000);
    };
    worker.postMessage({program, from});
}

function canDraw() {
    const context = document.createElement('canvas').getContext('webgl2');
    context?.getExtension('WEBGL_lose_context')?.loseContext();
    return !!context;
}

// ---- The start ----

// Command line options for the game, such as ?play=--scene+match. They only work on a developer's own machine, because
// some options overwrite files, and anyone could put them into a link.
const isLocalhost = ['localhost', '127.0.0.1'].includes(location.hostname);
const playOptions = isLocalhost && new URLSearchParams(location.search).get('play') || '';

let hasStarted = false, isDrawing = false;
var Module = {
    canvas,
    arguments: ['--data', '/saves', ...playOptions.split(' ').filter(Boolean)],
    preRun: [],
    preMainLoop: () => {  // before each frame
        isDrawing = true;
    },
    postMainLoop: () => {
        isDrawing = false;
        if (!hasStarted) curtain.hidden = hasStarted = true;
    },
    postRun: () => {  // undefined while the game is running
        if (EXITSTATUS) showMessage(say.broken, say.again);
    },
    page: {},
};

// The game can't continue after an error. If it crashes before its first frame, it restarts automatically, but only
// once: WebKit's compiler occasionally loses a value in a loop, and the next start works.
const isFirstTry = performance.getEntriesByType('navigation')[0]?.type === 'navigate';
const isCrash = problem => [WebAssembly.RuntimeError, WebAssembly.Exception].some(kind => kind && problem instanceof kind);
for (const event of ['error', 'unhandledrejection']) {
    addEventListener(event, ({error, reason}) => {
        if (!isDrawing && !isCrash(error || reason)) return;
        if (hasStarted || !isFirstTry) return showMessage(say.broken, say.again);
        restart();
    });
}

async function start() {
    if (!window.WebAssembly || !window.BroadcastChannel) return showMessage(say.old, '');
    const parts = Promise.all([load('keldar-football.wasm', compile), load('keldar-football.txt'),
        load('keldar-football.js')]);  // preloads the script that is added below
    parts.catch(() => {});
    if (!canDraw()) return showMessage(say.old, '');  // checked while files are loading, because it takes a while
    await openSaves();
    curtain.hidden = bar.hidden = false;
    const [program, data] = await parts
        .catch(problem => abortStart(problem instanceof WebAssembly.CompileError ? say.old : say.missing, problem));
    Module.getPreloadedPackage = () => data;
    Module.instantiateWasm = (imports, done) => {
        WebAssembly.instantiate(program, imports).then(instance => {
            precompile(program);  // only now, because the game comes first if memory is scarce
            done(instance, program);
        }).catch(problem => {
            if (isCrash(problem)) throw problem;
            abortStart(say.missing, problem);  // the files belong to different versions
        });
        return {};
    };
    const script = document.createElement('script');
    script.src = 'keldar-football.js';
    script.onerror = () => abortStart(say.missing);
    document.body.append(script);
    navigator.serviceWorker?.register('worker.js', {updateViaCache: 'none'}).catch(() => {});  // only needed offline
}

start();
