// Keeps the whole game on the phone, so that it plays without a network. All files are of one version: a new one is
// fetched beside the old one, and takes over when the game is started next.
importScripts('files.js');  // version, files
const kept = 'keldar-football ' + version;

self.addEventListener('install', event => event.waitUntil(caches.open(kept).then(cache =>
    cache.addAll(['./', 'files.js', ...Object.keys(files)].map(file => new Request(file, {cache: 'no-cache'}))))));

self.addEventListener('activate', event => event.waitUntil(caches.keys().then(names =>
    Promise.all(names.filter(name => name !== kept).map(name => caches.delete(name))))));

self.addEventListener('fetch', event => event.respondWith(caches.open(kept)
    .then(cache => cache.match(event.request, {ignoreSearch: true}))
    .then(answer => answer || fetch(event.request))));
