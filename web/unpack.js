// Unpacks the content, which is downloaded as a single file, into Emscripten's file system. `contents` lists the name
// and size of each file. This is ten times faster than creating so many files with the functions of FS.
Module.preRun.push(() => {
    const all = new Uint8Array(Module.getPreloadedPackage()), folders = {};
    let at = 0;
    for (const [path, size] of Object.entries(contents)) {
        const slash = path.lastIndexOf('/'), folder = '/' + path.slice(0, slash);
        if (!folders[folder]) {
            FS.mkdirTree(folder);
            folders[folder] = FS.lookupPath(folder).node;
        }
        const file = MEMFS.createNode(folders[folder], path.slice(slash + 1), 0o100644, 0);
        file.contents = all.subarray(at, at += size);
        file.usedBytes = size;
    }
});
