#include "game/debug/tools/DebugErrorsGUI.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<DebugErrorsGUI> kDebugErrorsGUI;

// The colours of messages, indexed by LogLevel.
constexpr Color kColors[] = {Color::FromHex(0xd0dff3), Color::FromHex(0xffd23c), Color::FromHex(0xff8a98)};

}  // namespace

void DebugErrorsGUI::Describe(Type<DebugErrorsGUI>& type) {
    type.Field("row", &DebugErrorsGUI::rowPrefab);
    type.Fields<&DebugErrorsGUI::scroll>();
    type.Field("pages", &DebugErrorsGUI::pagination);
    type.Action("Clear", &DebugErrorsGUI::Clear);
}

void DebugErrorsGUI::Show(DebugErrors& source) {
    errors = &source;
    errors->ErrorAdded.Subscribe(this, [this] { hasNewErrors = true; });
    rowPrefab->GetObject().SetActive(false);
    pagination->SetClient(this);
    const int count = int(errors->CollectedErrors().size());
    pagination->Setup(count, numItemsPerPage, count);
    ShowPage();
}

void DebugErrorsGUI::Clear() {
    errors->Clear();
    pagination->UpdateNumItems(0);
    ShowPage();
}

/// Adds new messages to the list. The displayed page is only updated if it is the last one, so that it doesn't change
/// while the developer is reading an earlier page.
void DebugErrorsGUI::Update() {
    if (!errors || !std::exchange(hasNewErrors, false)) return;
    const bool isOnLastPage = pagination->CurrentPage() == pagination->NumPages();
    const int count = int(errors->CollectedErrors().size());
    pagination->Setup(count, numItemsPerPage, isOnLastPage ? count : pagination->CurrentPage());
    if (isOnLastPage || count == int(DebugErrors::kMaxErrors)) ShowPage();
}

// ---- Rows ----

void DebugErrorsGUI::ShowPage() {
    ClearPage();
    const auto& messages = errors->CollectedErrors();
    const size_t first = size_t(pagination->StartItem());
    for (size_t i = first; i < std::min(first + numItemsPerPage, messages.size()); ++i) AddLog(messages[i]);
    LayoutRect& content = *scroll->ContentObject()->GetLayoutRect();
    content.SetSize({content.Size().x, contentHeight});
    scroll->ScrollTo(0);
}

void DebugErrorsGUI::ClearPage() {
    for (size_t i = 0; i < visibleRowCount; ++i) rows[i]->GetObject().SetActive(false);
    visibleRowCount = 0;
    contentHeight = 0;
}

void DebugErrorsGUI::AddLog(const DebugError& error) {
    Text& row = ShowNextRow();
    row.SetContent(error.Text());
    row.color = kColors[size_t(error.type)];
    LayoutRect& rect = *row.GetObject().GetLayoutRect();
    const float height = row.PreferredHeight();
    rect.SetSize({rect.Size().x, height});
    rect.SetPosition({rect.Position().x, -contentHeight});
    contentHeight += height;
}

Text& DebugErrorsGUI::ShowNextRow() {
    if (visibleRowCount == rows.size()) {
        rows.push_back(GetWorld().Clone(rowPrefab->GetObject(), rowPrefab->GetObject().Parent()).Get<Text>());
    }
    Text& row = *rows[visibleRowCount++];
    row.GetObject().SetActive(true);
    return row;
}

}  // namespace Corvane::KeldarFootball
