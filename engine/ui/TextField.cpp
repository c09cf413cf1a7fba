/*
 * Edits a string at a cursor and mirrors it in a text, a cursor object and two hints. The cursor
 * counts code points while the string is indexed in bytes, so each edit converts between them.
 * Editing starts with a click or BeginEditing() and takes the focus; it ends when the focus is
 * lost, the field is disabled or Update() finds that it can't be edited any more. Changes to the
 * content or cursor end in UpdateView().
 */
#include "engine/base/Text.h"
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

namespace {

const ComponentRegistration<TextField> kTextField;

/// The byte index of a character.
size_t ByteIndexOf(const std::string& text, size_t character) {
    size_t at = 0;
    while (character-- > 0 && at < text.size()) NextCodePoint(text, at);
    return at;
}

}  // namespace

void TextField::Describe(Engine::Type<TextField>& type) {
    type.Base<Control>();
    type.Fields<&TextField::content, &TextField::maxLength, &TextField::text>();
    type.Field("cursor", &TextField::cursor).MarkOptional();
    type.Field("hint", &TextField::hint).MarkOptional();
    type.Field("letters", &TextField::rejectionHint).MarkOptional();
}

// Replaces the content without raising contentChanged, and without applying maxLength or the
// filter.
void TextField::SetContent(std::string_view value) {
    content = value;
    SetCursorIndex(CountCodePoints(content));
}

void TextField::SetCursorIndex(size_t index) {
    cursorIndex = std::min(index, CountCodePoints(content));
    UpdateView();
}

// ---- Start and end of editing ----

bool TextField::CanEdit() const {
    // Check all parent canvases, because hiding a dialog only disables its canvas.
    for (const Object* object = &GetObject(); object; object = object->Parent()) {
        const Canvas* canvas = object->Get<Canvas>();
        if (canvas && !canvas->IsActive()) return false;
    }
    return IsActive() && IsInteractable();
}

void TextField::BeginEditing() {
    if (isEditing || !CanEdit()) return;
    isEditing = true;  // set first, because the field that loses the focus may disable this one
    GetWorld().GetService<PointerInput>().SetFocus(&GetObject());
    SetCursorIndex(CountCodePoints(content));
}

void TextField::EndEditing() {
    // Clearing the flag first makes nested calls return here, for example when giving up the focus
    // calls OnFocusLost(). So editingEnded is raised once per edit.
    if (!std::exchange(isEditing, false)) return;
    wasLastInputRejected = false;
    auto& pointers = GetWorld().GetService<PointerInput>();
    // The focus may already belong to another object, which must keep it.
    if (pointers.FocusedObject() == &GetObject()) pointers.SetFocus(nullptr);
    UpdateView();
    editingEnded.Raise(content);
}

void TextField::OnPointerClick(const PointerEvent& event) {
    if (isEditing) {
        SetCursorIndex(CursorIndexAt(event.position));
    } else {
        BeginEditing();
    }
}

void TextField::OnEnable() {
    // Typed tags must appear literally. This also keeps one cursor position per typed character.
    if (text) text->ignoresTags = true;
    // Passes a copy, because SetContent() assigns to the string that the view would point into.
    SetContent(std::string(content));
}

void TextField::OnDisable() {
    Control::OnDisable();
    EndEditing();
}

// ---- Typing ----

bool TextField::CanDisplay(char32_t character) const {
    return !text || GetWorld().GetService<FontCache>().GetFont(text->font).HasGlyph(character);
}

void TextField::InsertText(std::string_view typedText) {
    const std::string oldContent = content;
    // Checks isEditing for each character, because the filter may run code that ends the editing.
    for (size_t position = 0; position < typedText.size() && isEditing;) {
        char32_t character = NextCodePoint(typedText, position);
        // Pasting "xy" after "abcd" with a limit of 5 adds the "x" and drops the rest.
        if (maxLength > 0 && CountCodePoints(content) >= size_t(maxLength)) break;
        if (!CanDisplay(character)) character = 0;
        if (filterCharacter && character) character = filterCharacter(content, cursorIndex, character);
        // Covers both 0, which marks a rejected character, and control characters such as line
        // breaks.
        wasLastInputRejected = character < ' ';
        if (wasLastInputRejected) continue;
        std::string bytes;
        AppendCodePoint(bytes, character);
        content.insert(ByteIndexOf(content, cursorIndex++), bytes);
    }
    UpdateView();
    if (content != oldContent) contentChanged.Raise(content);
}

void TextField::DeleteBackward() {
    if (!isEditing || cursorIndex == 0) return;
    // The order matters: the end is taken before the cursor steps back, the beginning after. All
    // bytes of the character lie between them.
    const size_t end = ByteIndexOf(content, cursorIndex--), begin = ByteIndexOf(content, cursorIndex);
    content.erase(begin, end - begin);
    UpdateView();
    contentChanged.Raise(content);
}

// ---- Display ----

size_t TextField::CursorIndexAt(Vec2 screenPoint) const {
    size_t nearest = CountCodePoints(content);
    if (!text) return nearest;
    const float x = ScreenToLocal(text->GetObject(), screenPoint).x;
    const auto distance = [&](size_t character) { return std::abs(text->CursorPosition(character).x - x); };
    for (size_t character = nearest; character-- > 0;) {
        if (distance(character) < distance(nearest)) nearest = character;
    }
    return nearest;
}

void TextField::Update() {
    constexpr double kBlink = 0.5;
    if (isEditing && !CanEdit()) EndEditing();
    // Visible in the first half of every second: at 3.2 s the remainder is 0.2, at 3.7 s it is 0.7
    // and the cursor is hidden.
    if (cursor) cursor->SetActive(isEditing && std::fmod(GetWorld().clock.RealTime(), 2 * kBlink) < kBlink);
}

void TextField::UpdateView() {
    if (hint) hint->SetActive(content.empty() && !isEditing);
    if (rejectionHint) rejectionHint->SetActive(content.empty() && wasLastInputRejected);
    if (!text) return;
    // Must precede the cursor placement, which asks the text for positions in the new content.
    text->SetContent(content);
    if (cursor && cursor->GetLayoutRect())
        cursor->SetPosition(text->GetObject().PointToWorld({text->CursorPosition(cursorIndex), 0}));
}

}  // namespace Corvane::Engine
