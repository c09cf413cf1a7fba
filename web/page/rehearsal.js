// Calls all functions of the program once; see `precompile` in page.js. The calls have no effect: their arguments point
// to invalid memory, and all imported functions throw.
'use strict';

// WebAssembly converts strings to the number type of each parameter.
const nowhere = '-16', one = '1';
const parameters = Array.from({length: 50}, (_, index) => index < 3 ? nowhere : one);
const kBatch = 100;

Error.stackTraceLimit = 0;  // collecting stack traces would take longer than the calls
const fail = () => {
    throw 'not available';
};

onmessage = ({data: {program, from}}) => {
    const imports = {};
    for (const {module, name} of WebAssembly.Module.imports(program)) (imports[module] ||= {})[name] = fail;
    const {functions} = new WebAssembly.Instance(program, imports).exports;
    for (let index = from; index < functions.length; ++index) {
        if ((index - from) % kBatch === 0) postMessage(index + kBatch);
        try {
            functions.get(index)(...parameters);
        } catch {}
    }
    postMessage(0);
};
