#include "engine/base/Text.h"
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

namespace {

const Register<TextField> kTextField;

/// The byte index of a character.
size_t ByteIndexOf(const std::string& text, size_t character) {
    size_t at = 0;
    while (character-- > 0 && at < text.size()) NextCodePoint(text, at);
    return at;
}

}  // namespace

void TextField::Describe(Engine::Type<TextField>& type) {
    type.Base<Control>();
    type.Fields<&TextField::content, &TextField::limit, &TextField::text>();
    type.Field("cursor", &TextField::cursor).Optional();
    type.Field("hint", &TextField::hint).Optional();
    type.Field("letters", &TextField::letters).Optional();
}

void TextField::SetContent(std::string_view value) {
    content = value;
    SetCaret(CountCodePoints(content));
}

void TextField::SetCaret(size_t characters) {
    caret = std::min(characters, CountCodePoints(content));
    Show();
}

// ---- Start and end of editing ----

bool TextField::CanWrite() const {
    // Dialogs are hidden by disabling only their canvas. That has to end the editing.
    for (const Object* object = &GetObject(); object; object = object->Parent()) {
        const Canvas* canvas = object->Get<Canvas>();
        if (canvas && !canvas->IsActive()) return false;
    }
    return IsActive() && IsInteractable();
}

void TextField::BeginWriting() {
    if (isWriting || !CanWrite()) return;
    isWriting = true;  // first, because another field that stops being edited may disable this one
    GetWorld().Use<Pointers>().SetFocus(&GetObject());
    SetCaret(CountCodePoints(content));
}

void TextField::EndWriting() {
    if (!std::exchange(isWriting, false)) return;
    isRefused = false;
    auto& pointers = GetWorld().Use<Pointers>();
    if (pointers.Focus() == &GetObject()) pointers.SetFocus(nullptr);
    Show();
    ended.Raise(content);
}

void TextField::OnPointerClick(const PointerEvent& event) {
    if (isWriting) {
        SetCaret(CaretUnder(event.position));
    } else {
        BeginWriting();
    }
}

void TextField::OnEnable() {
    if (text) text->isPlain = true;
    SetContent(std::string(content));
}

void TextField::OnDisable() {
    Control::OnDisable();
    EndWriting();
}

// ---- Typing ----

bool TextField::CanShow(char32_t character) const {
    return !text || GetWorld().Use<Fonts>().Get(text->font).Has(character);
}

void TextField::Type(std::string_view typed) {
    const std::string oldContent = content;
    for (size_t position = 0; position < typed.size() && isWriting;) {
        char32_t character = NextCodePoint(typed, position);
        if (limit > 0 && CountCodePoints(content) >= size_t(limit)) break;
        if (!CanShow(character)) character = 0;
        if (check && character) character = check(content, caret, character);
        isRefused = character < ' ';
        if (isRefused) continue;
        std::string bytes;
        AppendCodePoint(bytes, character);
        content.insert(ByteIndexOf(content, caret++), bytes);
    }
    Show();
    if (content != oldContent) changed.Raise(content);
}

void TextField::Erase() {
    if (!isWriting || caret == 0) return;
    const size_t end = ByteIndexOf(content, caret--), begin = ByteIndexOf(content, caret);
    content.erase(begin, end - begin);
    Show();
    changed.Raise(content);
}

// ---- Display ----

size_t TextField::CaretUnder(Vec2 screenPoint) const {
    size_t nearest = CountCodePoints(content);
    if (!text) return nearest;
    const float x = ScreenToRect(text->GetObject(), screenPoint).x;
    const auto distance = [&](size_t character) { return std::abs(text->CursorAt(character).x - x); };
    for (size_t character = nearest; character-- > 0;) {
        if (distance(character) < distance(nearest)) nearest = character;
    }
    return nearest;
}

void TextField::Update() {
    constexpr double kBlink = 0.5;
    if (isWriting && !CanWrite()) EndWriting();
    if (cursor) cursor->SetActive(isWriting && std::fmod(GetWorld().clock.RealTime(), 2 * kBlink) < kBlink);
}

void TextField::Show() {
    if (hint) hint->SetActive(content.empty() && !isWriting);
    if (letters) letters->SetActive(content.empty() && isRefused);
    if (!text) return;
    text->SetContent(content);
    if (cursor && cursor->GetRect()) cursor->SetPosition(text->GetObject().PointToWorld({text->CursorAt(caret), 0}));
}

}  // namespace Corvane::Engine
