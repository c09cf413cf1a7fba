// A phone's keyboard tells no keys, but what has become of the text: the game gets the keys that make the same of it.
// Some phones open it only while a finger is lifted, so the game tells beforehand that one lies on a text field.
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
    for (const _ of before.slice(same)) press('Backspace', 8);
    for (const letter of now.slice(same)) {
        dispatchEvent(new KeyboardEvent('keypress', {key: letter, charCode: letter.codePointAt(0)}));
    }
    written = writing.value;
    writtenAt = performance.now();
});
const endWriting = () => document.activeElement === writing && press('Enter', 13);
for (const type of ['keydown', 'keyup', 'keypress']) {
    writing.addEventListener(type, event => {
        event.stopPropagation();
        if (type === 'keydown' && (event.key === 'Enter' || event.key === 'Escape')) endWriting();
    });
}
// Most browsers move the page until the field is in sight; where one does not, the game moves. Who closes the keyboard has
// finished.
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
    scrollTo(0, 0);  // some phones leave the page where they moved it
    followKeyboard();
});
