#include "game/debug/tools/DebugErrorsGUI.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<DebugErrorsGUI> kDebugErrorsGUI;

constexpr Color kColors[] = {Color::Hex(0xd0dff3), Color::Hex(0xffd23c), Color::Hex(0xff8a98)};  // by LogLevel

}  // namespace

void DebugErrorsGUI::Describe(Type<DebugErrorsGUI>& type) {
    type.Field("row", &DebugErrorsGUI::rowPrefab);
    type.Fields<&DebugErrorsGUI::scroll>();
    type.Field("pages", &DebugErrorsGUI::pagination);
    type.Action("Clear", &DebugErrorsGUI::Clear);
}

void DebugErrorsGUI::Show(DebugErrors& source) {
    errors = &source;
    errors->ErrorAdded.Subscribe(this, [this] { hasNews = true; });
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

/// Shows the last page, unless the developer is reading an earlier one.
void DebugErrorsGUI::Update() {
    if (!errors || !std::exchange(hasNews, false)) return;
    const bool isOnLastPage = pagination->CurrentPage() == pagination->NumPages();
    const int count = int(errors->CollectedErrors().size());
    pagination->Setup(count, numItemsPerPage, isOnLastPage ? count : pagination->CurrentPage());
    if (isOnLastPage || count == int(DebugErrors::kMost)) ShowPage();
}

// ---- Rows ----

void DebugErrorsGUI::ShowPage() {
    ClearPage();
    const auto& messages = errors->CollectedErrors();
    const size_t first = size_t(pagination->StartItem());
    for (size_t i = first; i < std::min(first + numItemsPerPage, messages.size()); ++i) AddLog(messages[i]);
    Rect& content = *scroll->ContentObject()->GetRect();
    content.SetSize({content.Size().x, contentHeight});
    scroll->ScrollTo(0);
}

void DebugErrorsGUI::ClearPage() {
    for (size_t i = 0; i < shownRows; ++i) rows[i]->GetObject().SetActive(false);
    shownRows = 0;
    contentHeight = 0;
}

void DebugErrorsGUI::AddLog(const DebugError& error) {
    Text& row = TakeRow();
    row.SetContent(error.Text());
    row.color = kColors[size_t(error.type)];
    Rect& rect = *row.GetObject().GetRect();
    const float height = row.PreferredHeight();
    rect.SetSize({rect.Size().x, height});
    rect.SetPosition({rect.Position().x, -contentHeight});
    contentHeight += height;
}

Text& DebugErrorsGUI::TakeRow() {
    if (shownRows == rows.size()) {
        rows.push_back(GetWorld().Clone(rowPrefab->GetObject(), rowPrefab->GetObject().Parent()).Get<Text>());
    }
    Text& row = *rows[shownRows++];
    row.GetObject().SetActive(true);
    return row;
}

}  // namespace Corvane::KeldarFootball
