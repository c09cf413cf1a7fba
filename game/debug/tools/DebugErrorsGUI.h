#pragma once

#include "game/debug/tools/DebugErrors.h"
#include "game/debug/tools/UIPagination.h"

namespace Corvane::KeldarFootball {

/// Displays the collected log messages in pages. The last page is updated when new messages arrive.
class DebugErrorsGUI : public Component, public IPaginationClient {
public:
    static void Describe(Type<DebugErrorsGUI>& type);
    static constexpr int numItemsPerPage = 30;

    void Show(DebugErrors& source);
    void Clear();
    const UIPagination& Pagination() const { return *pagination; }

    void FirstPage() override { ShowPage(); }
    void PreviousPage() override { ShowPage(); }
    void NextPage() override { ShowPage(); }
    void LastPage() override { ShowPage(); }

    void Update() override;

private:
    void ShowPage();
    void ClearPage();
    void AddLog(const DebugError& error);
    Text& ShowNextRow();

    Ref<Text> rowPrefab;
    Ref<ScrollView> scroll;
    Ref<UIPagination> pagination;

    Ref<DebugErrors> errors;
    bool hasNewErrors = false;
    std::vector<Ref<Text>> rows;  ///< visible rows first
    size_t visibleRowCount = 0;
    float contentHeight = 0;
};

}  // namespace Corvane::KeldarFootball
