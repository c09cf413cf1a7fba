#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Callbacks that a list implements to be notified when UIPagination switches to another page.
class IPaginationClient {
public:
    virtual ~IPaginationClient() = default;
    virtual void FirstPage() = 0;
    virtual void PreviousPage() = 0;
    virtual void NextPage() = 0;
    virtual void LastPage() = 0;
};

/// Page navigation with buttons for the first, previous, next and last page, and a label such as "2 / 3".
class UIPagination : public Component {
public:
    static void Describe(Type<UIPagination>& type);

    void SetClient(Ref<IPaginationClient> value) { client = value; }
    void Setup(int numItems, int itemsPerPage, int currentPage);
    /// Updates the number of items, and stays on the current page if it still exists.
    void UpdateNumItems(int numItems);

    int NumPages() const { return numPages; }
    int CurrentPage() const { return currentPage; }
    int ItemsPerPage() const { return itemsPerPage; }
    /// The index of the first item on the current page.
    int StartItem() const { return itemsPerPage * (currentPage - 1); }

    void FirstPageClicked() { GoToPage(1, &IPaginationClient::FirstPage); }
    void PreviousPageClicked() { GoToPage(currentPage - 1, &IPaginationClient::PreviousPage); }
    void NextPageClicked() { GoToPage(currentPage + 1, &IPaginationClient::NextPage); }
    void LastPageClicked() { GoToPage(numPages, &IPaginationClient::LastPage); }

private:
    void GoToPage(int page, void (IPaginationClient::*notify)());
    void Refresh();

    Ref<Text> pageNum;
    Ref<Button> firstPage, previousPage, nextPage, lastPage;
    Ref<IPaginationClient> client;
    int numPages = 0, currentPage = 0, itemsPerPage = 0;
};

}  // namespace Corvane::KeldarFootball
