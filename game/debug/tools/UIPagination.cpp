#include "game/debug/tools/UIPagination.h"

#include "engine/base/Format.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<UIPagination> kUIPagination;
constexpr float kDisabledAlpha = 0.4f;  // opacity of disabled buttons
}  // namespace

void UIPagination::Describe(Type<UIPagination>& type) {
    type.Field("page", &UIPagination::pageNum);
    type.Field("first", &UIPagination::firstPage);
    type.Field("previous", &UIPagination::previousPage);
    type.Field("next", &UIPagination::nextPage);
    type.Field("last", &UIPagination::lastPage);
    type.Action("FirstPageClicked", &UIPagination::FirstPageClicked);
    type.Action("PreviousPageClicked", &UIPagination::PreviousPageClicked);
    type.Action("NextPageClicked", &UIPagination::NextPageClicked);
    type.Action("LastPageClicked", &UIPagination::LastPageClicked);
}

void UIPagination::Setup(int numItems, int perPage, int page) {
    currentPage = std::max(page, 1);
    itemsPerPage = std::max(perPage, 1);
    UpdateNumItems(numItems);
}

void UIPagination::UpdateNumItems(int numItems) {
    numPages = std::max((numItems + itemsPerPage - 1) / itemsPerPage, 1);
    currentPage = std::clamp(currentPage, 1, numPages);
    Refresh();
}

void UIPagination::GoToPage(int page, void (IPaginationClient::*notify)()) {
    if (!client) return;
    currentPage = std::clamp(page, 1, numPages);
    Refresh();
    (client->*notify)();
}

void UIPagination::Refresh() {
    pageNum->SetContent(Format("{0} / {1}", currentPage, numPages));
    const auto setEnabled = [](const Ref<Button>& button, bool isEnabled) {
        button->SetInteractable(isEnabled);
        Panel& panel = *button->GetObject().Get<Panel>();
        panel.color = panel.color.WithAlpha(isEnabled ? 1 : kDisabledAlpha);
    };
    for (const Ref<Button>& button : {firstPage, previousPage}) setEnabled(button, currentPage > 1);
    for (const Ref<Button>& button : {nextPage, lastPage}) setEnabled(button, currentPage < numPages);
}

}  // namespace Corvane::KeldarFootball
