#include "engine/base/Text.h"
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

namespace {
const Register<TextField> kRegistered;
}

void TextField::Describe(Engine::Type<TextField>& type) {
    type.Base<Control>();
    type.Field("content", &TextField::content);
    type.Field("limit", &TextField::limit);
    type.Field("text", &TextField::text);
    type.Field("cursor", &TextField::cursor).Optional();
    type.Field("hint", &TextField::hint).Optional();
}

void TextField::SetContent(std::string_view value) {
    content = value;
    Show();
}

void TextField::BeginWriting() {
    if (isWriting || !IsInteractable()) return;
    GetWorld().Use<Pointers>().SetFocus(&GetObject());
    isWriting = true;
    Show();
}

void TextField::EndWriting() {
    if (!std::exchange(isWriting, false)) return;
    auto& pointers = GetWorld().Use<Pointers>();
    if (pointers.Focus() == &GetObject()) pointers.SetFocus(nullptr);
    Show();
    ended.Raise(content);
}

void TextField::Type(std::string_view typed) {
    if (!isWriting) return;
    const std::string before = content;
    for (size_t at = 0; at < typed.size();) {
        char32_t character = NextCodePoint(typed, at);
        const size_t count = CountCodePoints(content);
        if (limit > 0 && count >= size_t(limit)) break;
        if (check) character = check(content, count, character);
        if (character >= ' ') AppendCodePoint(content, character);
    }
    if (content == before) return;
    Show();
    changed.Raise(content);
}

void TextField::Erase() {
    if (!isWriting || content.empty()) return;
    size_t last = content.size() - 1;
    while (last > 0 && (uint8_t(content[last]) & 0xC0) == 0x80) --last;  // the whole character
    content.resize(last);
    Show();
    changed.Raise(content);
}

void TextField::OnPointerClick(const PointerEvent&) { BeginWriting(); }

void TextField::OnDisable() {
    Control::OnDisable();
    EndWriting();
}

void TextField::Update() {
    constexpr double kBlink = 0.5;
    // A window hides by its canvas alone; whoever writes in it has then finished.
    const Canvas* canvas = GetObject().GetInParents<Canvas>();
    if (isWriting && canvas && !canvas->IsActive()) EndWriting();
    if (cursor) cursor->SetActive(isWriting && std::fmod(GetWorld().clock.RealTime(), 2 * kBlink) < kBlink);
}

void TextField::Show() {
    if (hint) hint->SetActive(content.empty() && !isWriting);
    if (!text) return;
    text->SetContent(content);
    Rect* mark = cursor ? cursor->GetRect() : nullptr;
    if (mark) cursor->SetPosition(text->GetObject().PointToWorld({text->CursorAt(CountCodePoints(content)), 0}));
}

}  // namespace Corvane::Engine
