/*
 * Shows all drills in one scrolling strip, with a description and a Play button for the selected
 * one. Show loads the drills and the number completed, then selects a starting cell; the strip's
 * CellSelected event leads to ShowDrill, which fills the description and starts its slide-in
 * animation. Whether a drill is done, open or locked follows from its index and the completed
 * count alone, so the list order is also the order of play. PlayClicked checks that state again
 * before it starts the training.
 */
#include "game/legacy/menu/PracticeSelect.h"

#include "game/catalogue/modes/CareerDatabase.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/TrainingStart.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<PracticeSelect> kPracticeSelect;
const Registration<MenuEntry, DrillListMenu> kDrillListMenu;

// Indexed by a drill's categoryId, so the order of these keys must match the ids.
constexpr const char* kCategories[DrillList::kCategoryCount] = {"drills_movement", "drills_shots", "career_label_pass",
                                                                "career_label_defend"};

}  // namespace

void PracticeSelect::Describe(Type<PracticeSelect>& type) {
    type.Base<MenuScreen>();
    type.Field("strip", &PracticeSelect::scrollRect);
    type.Field("description", &PracticeSelect::descriptionWindow);
    type.Field("category", &PracticeSelect::categoryText);
    type.Field("title", &PracticeSelect::titleText);
    type.Field("text", &PracticeSelect::descriptionText);
    type.Field("picture", &PracticeSelect::fieldImage);
    type.Field("play", &PracticeSelect::playButton);
    type.Field("playText", &PracticeSelect::playButtonText);
    type.Action("PlayClicked", &PracticeSelect::PlayClicked);
}

void PracticeSelect::Show() {
    // An empty list marks the first time the screen is shown, so the event is not subscribed again
    // later. This must come before SetAllCells, which fills the list.
    if (drills.empty()) scrollRect->CellSelected.Subscribe<&PracticeSelect::ShowDrill>(this);
    SetAllCells();
    // The requested category is used once and reset to -1, so the next plain opening starts at the
    // open drill. SetAllCells has to run first, because the index depends on its results.
    scrollRect->SelectCellByIndex(InitialDrillIndex(std::exchange(DrillListMenu::Entry().initialCategoryId, -1)), false,
                                  0);
    MenuScreen::Show();
}

void PracticeSelect::UpdateTexts() {
    if (drills.empty()) return;
    SetAllCells();
    // Resetting the index to -1 makes ShowDrill treat the same drill as new. Otherwise it would
    // return early and leave the old texts in place.
    ShowDrill(std::exchange(shownDrillIndex, -1));
}

// With 3 completed drills, indices 0 to 2 are done, 3 is open and 4 onwards are locked.
ScrollCellState PracticeSelect::DrillState(int drillIndex) const {
    return drillIndex < completedDrillCount    ? ScrollCellState::Done
           : drillIndex == completedDrillCount ? ScrollCellState::Open
                                               : ScrollCellState::Locked;
}

void PracticeSelect::SetAllCells() {
    drills = DrillList::AllDrills();
    completedDrillCount = DrillList::CompletedCount();
    std::vector<ScrollViewCellData> cells;
    for (const PratciseDefinition* drill : drills) {
        // The size of cells is read before the new cell is added, so it equals the index of the
        // current drill.
        cells.push_back({.id = drill->id,
                         .state = DrillState(int(cells.size())),
                         .title = drill->Title(),
                         .levelTemplateName = drill->data.Address()});
    }
    scrollRect->UpdateData(std::move(cells), completedDrillCount + 1);
}

int PracticeSelect::InitialDrillIndex(int categoryId) const {
    // When all drills are completed, the count is one past the end, so the last drill is chosen
    // instead.
    const int open = std::min(completedDrillCount, int(drills.size()) - 1);
    // Without a requested category, or if the open drill already belongs to it, the strip starts
    // at the open drill. Any other category starts at its first drill.
    if (categoryId < 0 || drills[size_t(open)]->categoryId == categoryId) return open;
    return int(std::ranges::find(drills, categoryId, &PratciseDefinition::categoryId) - drills.begin());
}

// ---- Description ----

void PracticeSelect::ShowDrill(int drillIndex) {
    // Selecting the drill that is already shown does not restart the animation.
    if (std::exchange(shownDrillIndex, drillIndex) == drillIndex) return;
    const PratciseDefinition& drill = *drills[size_t(drillIndex)];
    categoryText->SetContent(Loc::Get(kCategories[drill.categoryId]));
    titleText->SetContent(drill.Title());
    descriptionText->SetContent(StoredSettings::Swipe() ? drill.DescriptionLongSwipe() : drill.DescriptionLong());
    fieldImage->ShowLevel(drill.data.Address());
    // Completed drills can be played again; only locked ones disable the button.
    const bool canPlay = DrillState(drillIndex) != ScrollCellState::Locked;
    playButton->SetInteractable(canPlay);
    playButton->GetObject().Get<Panel>()->SetStyleName(canPlay ? "button gold" : "button blue");
    playButtonText->SetStyleName(canPlay ? "button ink" : "button");
    playButtonText->SetContent(Loc::Get(canPlay ? "pratcise_play" : "pratcise_locked"));
    timer = 1;
}

void PracticeSelect::Update() {
    constexpr float kSlidesPerSecond = 3, kSlideDistance = 790;
    if (timer <= 0) return;
    // Runs from 1 to 0 in a third of a second of real time. The lower limit makes the last step
    // land exactly on 0, with full opacity and no offset.
    timer = std::max(timer - kSlidesPerSecond * GetWorld().clock.RealDeltaTime(), 0.0f);
    descriptionWindow->Get<Group>()->alpha = 1 - timer;
    // Squaring the timer slows the window down as it arrives: halfway through, at 0.5, it is 790 *
    // 0.25 = 197.5 from its final place. The vertical position is kept.
    descriptionWindow->GetLayoutRect()->SetPosition(
        {kSlideDistance * timer * timer, descriptionWindow->GetLayoutRect()->Position().y});
}

// ---- Starting a drill ----

void PracticeSelect::PlayClicked() {
    const int index = scrollRect->SelectedIndex();
    // A negative index means that no cell is selected.
    if (index < 0 || DrillState(index) == ScrollCellState::Locked) return;
    AudioManager::PlayClickSound();
    const PratciseDefinition& drill = *drills[size_t(index)];
    const CareerDefinition* node = Database::Get<CareerDatabase>().GetCareerByPratcise(drill.id);
    // A drill that belongs to a career node starts under the node's id, and other drills use their
    // own.
    StartTraining(Menu(), node ? node->id : drill.id,
                  Database::Get<PratciseDatabase>().GetPratciseMatchById(drill.matchId));
}

// ---- Menu entry ----

DrillListMenu::DrillListMenu() {
    name = "legacy/drill-list", titleKey = "menu_drills", context = MenuContext::Pratcise,
    backScreenName = "legacy/drills";
}

// The cast relies on this name being the one set in the constructor above. PracticeMenu and
// PracticeSelect both go through this entry to share initialCategoryId.
DrillListMenu& DrillListMenu::Entry() { return static_cast<DrillListMenu&>(*FindEntry("legacy/drill-list")); }

}  // namespace Corvane::KeldarFootball
