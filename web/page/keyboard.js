// Phone keyboards report the new text instead of keys, so the game gets key events that produce the same text. Some
// phones only open the keyboard during `touchend`, so the game announces it as soon as a finger touches a text field.
'use strict';

const writing = find('writing');
let written = '', writtenAt = 0, isOffered = false;
Module.page.placeKeyboard = (isOpening, x, y, width, height, text) => {
    isOffered = !isOpening;
    Object.assign(writing.style, {left: x + 'px', top: y + 'px', width: width + 'px', height: height + 'px'});
    const isOpen = document.activeElement === writing;
    if (!isOpen || (performance.now() - writtenAt > 300 && writing.value !== text)) writing.value = written = text;
    if (!isOpen && isOpening) writing.focus();
};
Module.page.closeKeyboard = () => {
    isOffered = false;
    writing.blur();
};
addEventListener('touchend', () => isOffered && writing.focus(), {capture: true});
writing.addEventListener('input', () => {
    const before = [...written], now = [...writing.value];
    let same = 0;
    while (same < before.length && before[same] === now[same]) ++same;
    for (const _ of before.slice(same)) pressKey('Backspace', 8);
    for (const letter of now.slice(same)) {
        dispatchEvent(new KeyboardEvent('keypress', {key: letter, charCode: letter.codePointAt(0)}));
    }
    written = writing.value;
    writtenAt = performance.now();
});
const endWriting = () => document.activeElement === writing && pressKey('Enter', 13);
for (const type of ['keydown', 'keyup', 'keypress']) {
    writing.addEventListener(type, event => {
        event.stopPropagation();
        if (type === 'keydown' && (event.key === 'Enter' || event.key === 'Escape')) endWriting();
    });
}
// Most browsers scroll the field into view. In the others, the canvas moves up. Closing the keyboard ends the input.
let seen = Infinity;
function followKeyboard() {
    const {height, offsetTop} = visualViewport, isWriting = document.activeElement === writing;
    const covered = isWriting ? writing.getBoundingClientRect().bottom + 8 - offsetTop - height : 0;
    canvas.style.transform = covered > 0 ? `translate${upright.matches ? 'X' : 'Y'}(${-covered}px)` : '';
    if (height > seen && height > innerHeight * 0.9) endWriting();
    seen = height;
}
for (const event of ['resize', 'scroll']) visualViewport?.addEventListener(event, followKeyboard);
writing.addEventListener('blur', () => {
    scrollTo(0, 0);  // some phones don't scroll the page back
    followKeyboard();
});
