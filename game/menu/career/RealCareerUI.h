#pragma once

#include "game/menu/app/GameMode.h"
#include "game/menu/career/RealCareerPopupUI.h"
#include "game/menu/pieces/LayerStack.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

class RealCareerTutorialManager;
class RealCareerUI;

enum class RealCareerSubscenes { None, Main, TeamManagement, Statistics, SeasonObjectives };

/// Base class for the subscenes, which are the pages of the career screen. Their templates are "menu/career/NAME".
class RealCareerSubsceneUI : public Component {
public:
    static void Describe(Type<RealCareerSubsceneUI>& type);
    /// Shows the page's current content. Called when the page opens, and when its content may have changed, for example
    /// in a new season.
    virtual void Show() {}
    virtual void Hide() {}
    /// Goes back one step within the page. Returns false if there is nothing to go back to.
    virtual bool GoBack() { return false; }
    std::string Title() const;

protected:
    RealCareerUI& Career() const { return *GetObject().GetInParents<RealCareerUI>(); }

private:
    std::string title;  // text key
};

/// The screen of the club career, with its pages and the dialogs on top of them.
class RealCareerUI final : public GameMode {
public:
    static void Describe(Type<RealCareerUI>& type);

    void Show() override;
    void ShowWithoutReset() override;
    void HideWithoutReset() override;
    void Hide() override { HideWithoutReset(); }
    void UpdateTexts() override;
    bool CloseTopLayer() override;
    bool BlocksInput() const override;

    void OpenSubscene(RealCareerSubscenes subscene);
    RealCareerSubscenes CurrentSubscene() const { return currentSubscene; }
    template <class T>
    T* FindSubscene() const {
        return GetObject().GetInChildren<T>();
    }

    void PreviewMatch() override;
    /// Starts the next season. Pays out all unclaimed rewards for completed objectives, and shows how many coins the
    /// player earns for matches in the new season.
    void StartNewSeason();
    /// Opens the dialog that explains the career and offers its tutorial.
    void ShowAboutPopup();
    /// Shows the result of the season. From there, the player can continue to the next season or to the statistics.
    void ShowSeasonEndedPopup();
    /// Shows how many coins the player earns for matches in the new season, and the `coins` that were just paid out for
    /// completed objectives.
    void ShowRewardsPopup(int oldLeague, int newLeague, int coins);

    void OnCreate() override;

private:
    RealCareerSubsceneUI* GetSubscene(RealCareerSubscenes subscene) const;
    void OnSubsceneClicked(RealCareerSubscenes subscene);
    void OnSeasonEndedClosed(int option);
    void OnRewardsClosed(int option);
    void OnAboutClosed(int option);

    Ref<LayerStack> layers;
    std::vector<Ref<RealCareerSubsceneUI>> subscenes;  // in the order of the layers
    Ref<RealCareerSeasonEndedUI> seasonEndedPopup;
    Ref<RealCareerRewardsUI> rewardsPopup;
    Ref<RealCareerPopupUI> aboutPopup;
    Ref<Object> tutorialButton;  // part of the dialog `aboutPopup`
    Ref<RealCareerTutorialManager> tutorial;
    RealCareerSubscenes currentSubscene = RealCareerSubscenes::None;
    int pendingCoins = 0;  // added to the balance, but not yet to the header's counter
};

}  // namespace Corvane::KeldarFootball
