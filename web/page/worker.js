// Keeps the whole game on the phone, so that it plays without a network. All files are of one version: a new one is
// fetched beside the old one, whole or not at all, and takes over when the game is started next.
importScripts('files.js');  // version, files
const ours = 'keldar-football ', kept = ours + version;

/// From the server, whatever the browser still has of an older version. Refuses a file of another one.
const anew = ([file, {integrity}]) => new Request(file === 'index.html' ? './' : file, {cache: 'no-cache', integrity});

/// As this worker has read it: the server may have another one by now.
const list = () => new Response(`const version = '${version}', files = ${JSON.stringify(files)};`,
    {headers: {'Content-Type': 'text/javascript'}});

self.addEventListener('install', event => event.waitUntil(caches.open(kept)
    .then(cache => Promise.all([cache.put('files.js', list()), cache.addAll(Object.entries(files).map(anew))]))
    .catch(async problem => {
        await caches.delete(kept);
        throw problem;
    })));

self.addEventListener('activate', event => event.waitUntil(caches.keys().then(names =>
    Promise.all(names.filter(name => name.startsWith(ours) && name !== kept).map(name => caches.delete(name))))));

self.addEventListener('fetch', event => event.respondWith(caches.open(kept)
    .then(cache => cache.match(event.request.url.replace(/index\.html(?=$|[?#])/, ''), {ignoreSearch: true}))
    // No browser opens a page whose answer came by a detour, as where a server leads from the folder to its index.html.
    .then(answer => answer?.redirected ? new Response(answer.body, answer) : answer || fetch(event.request))));
