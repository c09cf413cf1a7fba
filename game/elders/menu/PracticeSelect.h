#pragma once

#include "game/elders/menu/SelectTeamScrollRect.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/DrillList.h"

namespace Corvane::KeldarFootball {

/// "elders/drill-list": every drill in a strip, and above it what the selected one is about.
class PracticeSelect final : public MenuScreen {
public:
    static void Describe(Type<PracticeSelect>& type);

    void Show() override;
    void UpdateTexts() override;
    void Update() override;

    /// Plays the selected drill, if it is open or finished.
    void PlayClicked();

private:
    ScrollCellState StateOf(int place) const;
    void SetAllCells();
    /// Where to begin: the open drill, or one of a category.
    int First(int category) const;
    void SetDescription(int place);

    Ref<SelectTeamScrollRect> scrollRect;
    Ref<Object> descriptionWindow;
    Ref<Text> categoryText, titleText, descriptionText;
    Ref<LevelPicture> fieldImage;
    Ref<Button> playButton;
    Ref<Text> playButtonText;

    std::vector<const PratciseDefinition*> drills;
    int finished = 0, described = -1;
    float timer = 0;  ///< of the description that slides in, from 1 to 0
};

class DrillListMenu final : public MenuEntry {
public:
    DrillListMenu();
    static DrillListMenu& Entry();
    int category = -1;  ///< to begin with, the next time that it is opened; below 0: where he stands
};

}  // namespace Corvane::KeldarFootball
