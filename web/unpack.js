// Puts the content, which comes as one file, where the program looks for it. `contents` lists what is in it: each file with
// its size. This takes a tenth of the time that the file system's own functions need for so many files.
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
