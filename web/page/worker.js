// Caches the whole game, so that it works offline. All cached files belong to the same version: a new version is
// downloaded completely beside the old one, and replaces it at the next start.
importScripts('files.js');  // version, files
const prefix = 'keldar-football ', current = prefix + version;

/// Requests a file from the server, not from the browser's cache. Files of another version are rejected by their hash.
const requestFor = ([file, {integrity}]) =>
    new Request(file === 'index.html' ? './' : file, {cache: 'no-cache', integrity});

/// files.js as this worker has loaded it, because the server may have a newer one by now.
const list = () => new Response(`const version = '${version}', files = ${JSON.stringify(files)};`,
    {headers: {'Content-Type': 'text/javascript'}});

self.addEventListener('install', event => event.waitUntil(caches.open(current)
    .then(cache => Promise.all([cache.put('files.js', list()), cache.addAll(Object.entries(files).map(requestFor))]))
    .catch(async problem => {
        await caches.delete(current);
        throw problem;
    })));

self.addEventListener('activate', event => event.waitUntil(caches.keys().then(names =>
    Promise.all(names.filter(name => name.startsWith(prefix) && name !== current).map(name => caches.delete(name))))));

self.addEventListener('fetch', event => event.respondWith(caches.open(current)
    .then(cache => cache.match(event.request.url.replace(/index\.html(?=$|[?#])/, ''), {ignoreSearch: true}))
    // Browsers reject redirected responses from a worker, e.g. if the server redirects from the folder to its
    // index.html.
    .then(answer => answer?.redirected ? new Response(answer.body, answer) : answer || fetch(event.request))));
