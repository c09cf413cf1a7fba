#include "game/menu/career/RealCareerUI.h"

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/career/RealCareerTutorialManager.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<RealCareerSubsceneUI> kRealCareerSubsceneUI;
const ComponentRegistration<RealCareerUI> kRealCareerUI;

bool HasJustEnded() { return World::Get().GetService<Preferences>().GetInt("finished") == Core::TypeRealCareer; }

}  // namespace

// ---- Subscene ----

void RealCareerSubsceneUI::Describe(Type<RealCareerSubsceneUI>& type) { type.Fields<&RealCareerSubsceneUI::title>(); }

std::string RealCareerSubsceneUI::Title() const { return Loc::Get(title); }

// ---- Window ----

void RealCareerUI::Describe(Type<RealCareerUI>& type) {
    type.Base<GameMode>();
    type.Fields<&RealCareerUI::layers, &RealCareerUI::subscenes, &RealCareerUI::seasonEndedPopup,
                &RealCareerUI::rewardsPopup, &RealCareerUI::aboutPopup, &RealCareerUI::tutorialButton,
                &RealCareerUI::tutorial>();
    type.Action("OpenSubscene", &RealCareerUI::OnSubsceneClicked);
    type.Action("StartNewSeason", &RealCareerUI::StartNewSeason);
    type.Action("ShowAboutPopup", &RealCareerUI::ShowAboutPopup);
}

void RealCareerUI::OnCreate() {
    GameMode::OnCreate();
    seasonEndedPopup->Closed.Subscribe<&RealCareerUI::OnSeasonEndedClosed>(this);
    rewardsPopup->Closed.Subscribe<&RealCareerUI::OnRewardsClosed>(this);
    aboutPopup->Closed.Subscribe<&RealCareerUI::OnAboutClosed>(this);
}

void RealCareerUI::Show() {
    GameInfo::Instance().gameType = GameType::RealCareer;  // makes the club wear its career kits
    GameMode::Show();
    if (HasJustEnded()) return ShowSeasonEndedPopup();
    const int last = Menu().PreviousSelectedContext.id;
    OpenSubscene(last > 0 && last <= int(subscenes.size()) ? RealCareerSubscenes(last) : RealCareerSubscenes::Main);
    tutorial->Resume();
}

void RealCareerUI::ShowWithoutReset() {
    GameMode::Show();
    OpenSubscene(RealCareerSubscenes::Main);
}

void RealCareerUI::HideWithoutReset() {
    tutorial->Hide();
    OpenSubscene(RealCareerSubscenes::None);
    GameMode::Hide();
}

void RealCareerUI::UpdateTexts() {
    if (RealCareerSubsceneUI* subscene = GetSubscene(currentSubscene)) subscene->Show();
}

// ---- Subscenes ----

RealCareerSubsceneUI* RealCareerUI::GetSubscene(RealCareerSubscenes subscene) const {
    return subscene == RealCareerSubscenes::None ? nullptr : subscenes[size_t(subscene) - 1].Get();
}

void RealCareerUI::OpenSubscene(RealCareerSubscenes subscene) {
    if (RealCareerSubsceneUI* lastSubscene = GetSubscene(currentSubscene)) lastSubscene->Hide();
    const bool isInstant = currentSubscene == RealCareerSubscenes::None;
    currentSubscene = subscene;
    layers->Show(int(subscene) - 1, isInstant);
    RealCareerSubsceneUI* newSubscene = GetSubscene(subscene);
    if (!newSubscene) return;
    newSubscene->Show();
    Menu().ChangeHeader(newSubscene->Title());
    Menu().PreviousSelectedContext.id = int(subscene);
}

void RealCareerUI::OnSubsceneClicked(RealCareerSubscenes subscene) {
    AudioManager::PlayClickSound();
    OpenSubscene(subscene);
}

bool RealCareerUI::BlocksInput() const { return rewardsPopup->IsUp() || tutorial->BlocksBackButton(); }

/// Closes the topmost dialog or layer, or returns to the main page. Returns false if the main page is already open.
bool RealCareerUI::CloseTopLayer() {
    if (aboutPopup->IsUp()) {
        aboutPopup->Close(0);
    } else if (seasonEndedPopup->IsUp()) {
        seasonEndedPopup->Close(RealCareerSeasonEndedUI::kMain);
    } else if (!tutorial->IsHidden()) {
        AudioManager::PlayClickSound();
        tutorial->SkipEditorSteps();
    } else if (currentSubscene == RealCareerSubscenes::Main) {
        return false;
    } else if (!GetSubscene(currentSubscene) || !GetSubscene(currentSubscene)->GoBack()) {
        OnSubsceneClicked(RealCareerSubscenes::Main);
    }
    return true;
}

// ---- Tutorial ----

void RealCareerUI::ShowAboutPopup() {
    AudioManager::PlayClickSound();
    tutorialButton->SetActive(tutorial->IsHidden());
    aboutPopup->Show();
}

void RealCareerUI::OnAboutClosed(int option) {
    constexpr int kGuide = 1;
    if (option == kGuide) {
        tutorial->ResetTutorial();
    } else if (!tutorial->IsHidden()) {
        tutorial->NextTutorial();
    }
}

// ---- Matches and seasons ----

void RealCareerUI::PreviewMatch() {
    const SeasonScheduleGame* game = RealCareerSchedule::Instance().NextGame();
    if (!game) return;
    GameInfo& next = GameInfo::Instance();
    next.SetTeams(game->homeTeamId, game->awayTeamId, RealCareer::PlayerClubId());
    next.SetCareerGame(game->round);
    Menu().ShowMatchPreview({.gameType = GameType::RealCareer,
                             .homeTeamId = game->homeTeamId,
                             .awayTeamId = game->awayTeamId,
                             .title = Format(Loc::Get("match_num"), game->round)});
}

void RealCareerUI::ShowSeasonEndedPopup() {
    OpenSubscene(RealCareerSubscenes::None);
    seasonEndedPopup->ShowSeasonResult();
    seasonEndedPopup->Show();
}

/// Called when the player closes the dialog with the season's result. Continues with the chosen option: the main page,
/// the statistics or the next season.
void RealCareerUI::OnSeasonEndedClosed(int option) {
    GetWorld().GetService<Preferences>().SetInt("finished", 0);
    const bool wantsStatistics = option == RealCareerSeasonEndedUI::kStatistics;
    OpenSubscene(wantsStatistics ? RealCareerSubscenes::Statistics : RealCareerSubscenes::Main);
    if (option == RealCareerSeasonEndedUI::kNextSeason) StartNewSeason();
}

void RealCareerUI::StartNewSeason() {
    if (!RealCareerSchedule::Instance().SeasonEnded()) return;
    const int league = RealCareerProgress::Instance().MyLeagueId();
    const int coins = RealCareer::StartNewSeason();
    OpenSubscene(RealCareerSubscenes::Main);
    ShowRewardsPopup(league, RealCareerProgress::Instance().MyLeagueId(), coins);
}

void RealCareerUI::ShowRewardsPopup(int oldLeague, int newLeague, int coins) {
    pendingCoins = coins;
    rewardsPopup->SetRewards(oldLeague, newLeague, coins);
    rewardsPopup->Show();
}

void RealCareerUI::OnRewardsClosed(int) { Menu().AnimateCoinCounter(std::exchange(pendingCoins, 0)); }

// ---- Menu entry ----

namespace {

class RealCareerMenu final : public MenuMode {
public:
    RealCareerMenu() {
        name = "career", titleKey = "label_career";
        gameType = GameType::RealCareer;
        teamIdSaveKey = Core::SelectedRealCareerTeamIDKey;
        resultTypes = {Core::TypeRealCareer};
        hasOwnEndScreen = true;
    }

    void LoadSavedProgress() override { RealCareer::Load(); }
    IGameModeProgress* Progress() override { return &RealCareerProgress::Instance(); }
    bool IsSaveReadable() override { return RealCareer::Load() || TeamId() == 0; }

    /// The current league and match, such as "League 10 · Match 6".
    std::string ProgressText() override {
        if (!RealCareer::Load()) return {};
        const SeasonScheduleGame* next = RealCareerSchedule::Instance().NextGame();
        return Format("{0} · {1}", Format(Loc::Get("label_league_x"), RealCareerProgress::Instance().MyLeagueId()),
                      next ? Format(Loc::Get("match_num"), next->round) : Loc::Get("season_complete"));
    }

    /// Resets the game type. Otherwise, the player's club would also wear its career kits in other modes.
    void OnLeave() override { GameInfo::Instance().gameType = GameType::Unknown; }

    void Open(bool skipOverview) override {
        RealCareer::Load() ? MenuMode::Open(skipOverview) : MainMenu::Instance()->SelectTeam(*this);
    }
    void OnTeamChosen(int id, KitType, int) override {
        MainMenu& menu = *MainMenu::Instance();
        RealCareer::Start(id) ? menu.OpenEntry(this) : menu.ShowErrorToast();
    }

    /// The player's club, with its home kit for home matches and its away kit for away matches.
    TeamChoice CurrentTeamChoice() override {
        TeamChoice current = MenuMode::CurrentTeamChoice();
        const SeasonScheduleGame* next = RealCareerSchedule::Instance().NextGame();
        if (next) current.kitType = next->homeTeamId == TeamId() ? KitType::Home : KitType::Away;
        return current;
    }
};

const Registration<MenuMode, RealCareerMenu> kRealCareerMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
