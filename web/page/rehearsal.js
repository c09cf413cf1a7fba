// Plays a little of the game without a picture; see `rehearse` in page.js.
'use strict';

const scenes = ['main_menu', 'match'];
const play = scene => ['--headless', '--data', '/rehearsal', '--scene', scene, '--seconds', '2'];

onunhandledrejection = () => postMessage('over');  // the page hears only of other errors
onmessage = ({data: {program, data}}) => {
    self.Module = {
        arguments: play(scenes.shift()),
        preRun: [],
        getPreloadedPackage: () => data,
        instantiateWasm: (imports, done) => {
            WebAssembly.instantiate(program, imports).then(instance => done(instance, program));
            return {};
        },
        print: () => {},
        printErr: () => {},
        postRun: () => {
            for (const scene of scenes) callMain(play(scene));
            postMessage('over');
        },
    };
    importScripts('keldar-football.js');
};
