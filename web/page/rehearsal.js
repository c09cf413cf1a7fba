// Calls all functions of the program once; see `rehearse` in page.js. None does anything: where it is told to look there is
// no memory, and nobody outside answers it.
'use strict';

// Texts become whatever kind of number a function takes.
const nowhere = '-16', once = '1';
const given = Array.from({length: 50}, (_, place) => place < 3 ? nowhere : once);
const kAtOnce = 100;

Error.stackTraceLimit = 0;  // it would take longer than all the rest
const refuse = () => {
    throw 'nobody is here';
};

onmessage = ({data: {program, from}}) => {
    const imports = {};
    for (const {module, name} of WebAssembly.Module.imports(program)) (imports[module] ||= {})[name] = refuse;
    const {functions} = new WebAssembly.Instance(program, imports).exports;
    for (let place = from; place < functions.length; ++place) {
        if ((place - from) % kAtOnce === 0) postMessage(place + kAtOnce);
        try {
            functions.get(place)(...given);
        } catch {}
    }
    postMessage(0);
};
