// "legacy/carousel": a quick match between two nations or two clubs, each chosen from its own carousel.

#include "engine/ui/Widgets.h"
#include "game/legacy/menu/TeamSelectMenu.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

/// A toggle between two labels, such as nations and clubs.
class TwoValueTextToggle final : public Component {
public:
    static void Describe(Type<TwoValueTextToggle>& type) {
        type.Field("first", &TwoValueTextToggle::value0);
        type.Field("second", &TwoValueTextToggle::value1);
        type.Action("ToggleClicked", &TwoValueTextToggle::ToggleClicked);
    }
    void ToggleClicked() { SetToggle(!firstValue); }
    // Runs the callback on every call, even if the value stays the same, so callers can rely on it
    // to refill whatever depends on the toggle. The callback comes last because it reads the new
    // state through Value().
    void SetToggle(bool first) {
        firstValue = first;
        value0->SetEnabled(first);
        value1->SetEnabled(!first);
        if (toggleCallback) toggleCallback();
    }
    int Value() const { return firstValue ? 0 : 1; }
    void SetToggleCallback(std::function<void()> callback) { toggleCallback = std::move(callback); }

private:
    Ref<Text> value0, value1;
    bool firstValue = true;
    std::function<void()> toggleCallback;
};

// The toggle decides which type of team both carousels list, and the carousels hold the selection
// itself. Nothing is written to GameInfo until PlayClicked. SetupMode later reads the same
// GameInfo to restore the teams.
class QuickMatch final : public MenuScreen {
public:
    static void Describe(Type<QuickMatch>& type) {
        type.Base<MenuScreen>();
        type.Field("home", &QuickMatch::homeSelect);
        type.Field("away", &QuickMatch::awaySelect);
        type.Field("teams", &QuickMatch::teamTypeToggle);
        type.Action("Randomize", &QuickMatch::Randomize);
        type.Action("PlayClicked", &QuickMatch::PlayClicked);
    }

    /// Sets up the team selection. If the player has just played a quick match, selects the same teams again.
    void SetupMode() override {
        const GameInfo& lastGame = GameInfo::Instance();
        const bool isReturning = lastGame.gameType == GameType::QuickMatch;
        // Starts on nations unless the last game was a quick match between clubs. On the first run
        // the callback below isn't set yet, so this neither fills the carousels nor plays the
        // click sound. That is why SetupTeams is called explicitly.
        teamTypeToggle->SetToggle(!isReturning || lastGame.type == TeamType::Nation);
        SetupTeams();
        // Must follow SetupTeams, which fills the lists to search and selects default teams. If an
        // id isn't in its list, the default stays selected.
        if (isReturning) {
            homeSelect->SelectTeamById(lastGame.homeTeamId);
            awaySelect->SelectTeamById(lastGame.awayTeamId);
        }
        teamTypeToggle->SetToggleCallback([this] { TeamTypeToggled(); });
        homeSelect->TappedWhileInactive.Subscribe(this, [this] { SwitchSide(TeamSide::Home); });
        awaySelect->TappedWhileInactive.Subscribe(this, [this] { SwitchSide(TeamSide::Away); });
        // Gives the two carousels opposite states from the start. Both are active by default, and
        // would otherwise both accept input.
        SwitchSide(TeamSide::Home);
    }
    void UpdateTexts() override {
        homeSelect->UpdateTexts();
        awaySelect->UpdateTexts();
    }

    /// Selects two random nations or two random clubs.
    void Randomize() {
        // Comes before the random picks because the toggle's callback refills both carousels and
        // selects the default teams, which would overwrite them. The two picks are independent, so
        // both sides can get the same team.
        teamTypeToggle->SetToggle(GetWorld().random.Range(0, 2) == 0);
        homeSelect->SelectRandom();
        awaySelect->SelectRandom();
    }

    void PlayClicked() {
        GameInfo& next = GameInfo::Instance();
        // Resets first, so that the teams and type set below are not affected by the reset.
        next.ResetGame();
        next.SetHomeTeamId(homeSelect->SelectedTeam()->id, true, KitType::Home, 0);
        next.SetAwayTeamId(awaySelect->SelectedTeam()->id, false, KitType::Away, 0);
        next.SetQuickMatchGame(SelectedType());
        Menu().PlayClicked();
    }

private:
    TeamType SelectedType() const { return teamTypeToggle->Value() == 0 ? TeamType::Nation : TeamType::Club; }

    void SetupTeams() {
        const bool isClubs = SelectedType() == TeamType::Club;
        homeSelect->Setup(SelectedType());
        awaySelect->Setup(SelectedType());
        // Replaces the first team, which Setup has just selected, with a default that differs
        // between the two sides. The ids depend on the type because each list holds teams of one
        // type only.
        homeSelect->SelectTeamById(isClubs ? 3 : 2);
        awaySelect->SelectTeamById(isClubs ? 11 : 1);
    }
    // SetToggle has already stored the new value when this runs, so SetupTeams sees the new type.
    // Earlier selections are dropped.
    void TeamTypeToggled() {
        SetupTeams();
        AudioManager::PlayClickSound();
    }
    void SwitchSide(TeamSide side) {
        homeSelect->SetIsActive(side == TeamSide::Home);
        awaySelect->SetIsActive(side == TeamSide::Away);
    }

    Ref<TeamSelectMenu> homeSelect, awaySelect;
    Ref<TwoValueTextToggle> teamTypeToggle;
};

const ComponentRegistration<TwoValueTextToggle> kTwoValueTextToggle;
const ComponentRegistration<QuickMatch> kQuickMatch;

class CarouselMenu final : public MenuEntry {
public:
    CarouselMenu() { name = "legacy/carousel", titleKey = "menu_quickmatch", context = MenuContext::QuickMatch; }
};
const Registration<MenuEntry, CarouselMenu> kCarouselMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
