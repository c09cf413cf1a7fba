#pragma once

#include "game/menu/app/GameMode.h"
#include "game/menu/career/RealCareerPopupUI.h"
#include "game/menu/pieces/LayerStack.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

class RealCareerTutorialManager;
class RealCareerUI;

enum class RealCareerSubscenes { None, Main, TeamManagement, Statistics, SeasonObjectives };

/// A page of the career's window, with its own template "menu/career/NAME". It reads the RealCareer stores itself.
class RealCareerSubsceneUI : public Component {
public:
    static void Describe(Type<RealCareerSubsceneUI>& type);
    /// Called when the page opens, and when its content may have changed, as for a new season or language.
    virtual void Show() {}
    /// Called when another page opens.
    virtual void Hide() {}
    /// Goes one step back within the page. Returns false if there is none.
    virtual bool Back() { return false; }
    std::string Title() const;

protected:
    /// The window that contains this page.
    RealCareerUI& Career() const { return *GetObject().GetInParents<RealCareerUI>(); }

private:
    std::string title;  // text key
};

/// The window of the club career, with its pages and the dialogs on top of them.
class RealCareerUI final : public GameMode {
public:
    static void Describe(Type<RealCareerUI>& type);

    void Show() override;
    void ShowWithoutReset() override;
    void HideWithoutReset() override;
    void Hide() override { HideWithoutReset(); }
    void UpdateTexts() override;
    bool CloseLayer() override;
    bool BlocksInput() const override;

    void OpenSubscene(RealCareerSubscenes page);
    RealCareerSubscenes CurrentSubscene() const { return current; }
    template <class Page>
    Page* Find() const {
        return GetObject().GetInChildren<Page>();
    }

    void PreviewMatch() override;
    /// Starts the next season, and shows what the last one has earned and the next one will pay.
    void StartNewSeason();
    /// Explains how the career works, and offers its tutorial.
    void ShowAboutPopup();
    /// Shows the result of the season. From there the player goes to the next season, the statistics or the main page.
    void ShowSeasonEnded();
    /// Shows the rewards for matches from now on, and the coins just earned by objectives. The header counts those once
    /// it is visible again.
    void ShowRewards(int oldLeague, int newLeague, int coins);

    void OnCreate() override;

private:
    RealCareerSubsceneUI* PageOf(RealCareerSubscenes page) const;
    void PageClicked(RealCareerSubscenes page);
    void SeasonEndedClosed(int option);
    void RewardsClosed(int option);
    void AboutClosed(int option);

    Ref<LayerStack> layers;
    std::vector<Ref<RealCareerSubsceneUI>> pages;  // in the order of the layers
    Ref<RealCareerSeasonEndedUI> ended;
    Ref<RealCareerRewardsUI> rewards;
    Ref<RealCareerPopupUI> about;
    Ref<Object> guideButton;  // in the `about` dialog
    Ref<RealCareerTutorialManager> guide;
    RealCareerSubscenes current = RealCareerSubscenes::None;
    int coinsToCount = 0;  // added, but not yet counted in the header
};

}  // namespace Corvane::KeldarFootball
