#pragma once

#include "game/legacy/menu/SelectTeamScrollRect.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/DrillList.h"

namespace Corvane::KeldarFootball {

/// The "legacy/drill-list" screen: a scrollable strip of all drills, with a description of the selected drill above it.
class PracticeSelect final : public MenuScreen {
public:
    static void Describe(Type<PracticeSelect>& type);

    void Show() override;
    void UpdateTexts() override;
    void Update() override;

    /// Starts the selected drill, unless it is locked.
    void PlayClicked();

private:
    ScrollCellState DrillState(int drillIndex) const;
    void SetAllCells();
    /// The index of the drill to select when the screen opens: the drill to play next, or the first drill of
    /// `categoryId`.
    int InitialDrillIndex(int categoryId) const;
    void ShowDrill(int drillIndex);

    Ref<SelectTeamScrollRect> scrollRect;
    Ref<Object> descriptionWindow;
    Ref<Text> categoryText, titleText, descriptionText;
    Ref<LevelPicture> fieldImage;
    Ref<Button> playButton;
    Ref<Text> playButtonText;

    std::vector<const PratciseDefinition*> drills;
    int completedDrillCount = 0, shownDrillIndex = -1;
    float timer = 0;  ///< slide-in animation of the description, from 1 to 0
};

class DrillListMenu final : public MenuEntry {
public:
    DrillListMenu();
    static DrillListMenu& Entry();
    int initialCategoryId = -1;  ///< category to select when the screen opens next; -1 selects the open drill
};

}  // namespace Corvane::KeldarFootball
