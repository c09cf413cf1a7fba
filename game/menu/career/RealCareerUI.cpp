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

// ---- Page ----

void RealCareerSubsceneUI::Describe(Type<RealCareerSubsceneUI>& type) { type.Fields<&RealCareerSubsceneUI::title>(); }

std::string RealCareerSubsceneUI::Title() const { return Loc::Get(title); }

// ---- Window ----

void RealCareerUI::Describe(Type<RealCareerUI>& type) {
    type.Base<GameMode>();
    type.Fields<&RealCareerUI::layers, &RealCareerUI::pages, &RealCareerUI::ended, &RealCareerUI::rewards,
                &RealCareerUI::about, &RealCareerUI::guideButton, &RealCareerUI::guide>();
    type.Action("OpenSubscene", &RealCareerUI::PageClicked);
    type.Action("StartNewSeason", &RealCareerUI::StartNewSeason);
    type.Action("ShowAboutPopup", &RealCareerUI::ShowAboutPopup);
}

void RealCareerUI::OnCreate() {
    GameMode::OnCreate();
    ended->Closed.Subscribe<&RealCareerUI::SeasonEndedClosed>(this);
    rewards->Closed.Subscribe<&RealCareerUI::RewardsClosed>(this);
    about->Closed.Subscribe<&RealCareerUI::AboutClosed>(this);
}

void RealCareerUI::Show() {
    GameInfo::Instance().gameType = GameType::RealCareer;  // makes the club wear its career kits
    GameMode::Show();
    if (HasJustEnded()) return ShowSeasonEnded();
    const int last = Menu().PreviousSelectedContext.id;
    OpenSubscene(last > 0 && last <= int(pages.size()) ? RealCareerSubscenes(last) : RealCareerSubscenes::Main);
    guide->Resume();
}

void RealCareerUI::ShowWithoutReset() {
    GameMode::Show();
    OpenSubscene(RealCareerSubscenes::Main);
}

void RealCareerUI::HideWithoutReset() {
    guide->Hide();
    OpenSubscene(RealCareerSubscenes::None);
    GameMode::Hide();
}

void RealCareerUI::UpdateTexts() {
    if (RealCareerSubsceneUI* page = PageOf(current)) page->Show();
}

// ---- Pages ----

RealCareerSubsceneUI* RealCareerUI::PageOf(RealCareerSubscenes page) const {
    return page == RealCareerSubscenes::None ? nullptr : pages[size_t(page) - 1].Get();
}

void RealCareerUI::OpenSubscene(RealCareerSubscenes page) {
    if (RealCareerSubsceneUI* lastPage = PageOf(current)) lastPage->Hide();
    const bool isInstant = current == RealCareerSubscenes::None;
    current = page;
    layers->Show(int(page) - 1, isInstant);
    RealCareerSubsceneUI* newPage = PageOf(page);
    if (!newPage) return;
    newPage->Show();
    Menu().ChangeHeader(newPage->Title());
    Menu().PreviousSelectedContext.id = int(page);
}

void RealCareerUI::PageClicked(RealCareerSubscenes page) {
    AudioManager::Click();
    OpenSubscene(page);
}

bool RealCareerUI::BlocksInput() const { return rewards->IsUp() || guide->BlocksBack(); }

/// Closes the topmost dialog or layer. If there is none, returns to the main page. Returns false if the main page is
/// already open.
bool RealCareerUI::CloseTopLayer() {
    if (about->IsUp()) {
        about->Close(0);
    } else if (ended->IsUp()) {
        ended->Close(RealCareerSeasonEndedUI::kMain);
    } else if (!guide->IsHidden()) {
        AudioManager::Click();
        guide->LeaveEditor();
    } else if (current == RealCareerSubscenes::Main) {
        return false;
    } else if (!PageOf(current) || !PageOf(current)->GoBack()) {
        PageClicked(RealCareerSubscenes::Main);
    }
    return true;
}

// ---- Tutorial ----

void RealCareerUI::ShowAboutPopup() {
    AudioManager::Click();
    guideButton->SetActive(guide->IsHidden());
    about->Show();
}

void RealCareerUI::AboutClosed(int option) {
    constexpr int kGuide = 1;
    if (option == kGuide) {
        guide->ResetTutorial();
    } else if (!guide->IsHidden()) {
        guide->NextTutorial();
    }
}

// ---- Matches and seasons ----

void RealCareerUI::PreviewMatch() {
    const SeasonScheduleGame* game = RealCareerSchedule::Instance().NextGame();
    if (!game) return;
    GameInfo& next = GameInfo::Instance();
    next.SetTeams(game->homeTeamId, game->awayTeamId, RealCareer::PlayerClubId());
    next.SetCareerGame(game->round);
    Menu().ShowMatchPreview({.type = GameType::RealCareer,
                             .homeId = game->homeTeamId,
                             .awayId = game->awayTeamId,
                             .title = Format(Loc::Get("match_num"), game->round)});
}

void RealCareerUI::ShowSeasonEnded() {
    OpenSubscene(RealCareerSubscenes::None);
    ended->Fill();
    ended->Show();
}

/// Marks the result as seen, and continues with the chosen option. If the app is closed earlier, the result is shown
/// again.
void RealCareerUI::SeasonEndedClosed(int option) {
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
    ShowRewards(league, RealCareerProgress::Instance().MyLeagueId(), coins);
}

void RealCareerUI::ShowRewards(int oldLeague, int newLeague, int coins) {
    pendingCoins = coins;
    rewards->Fill(oldLeague, newLeague, coins);
    rewards->Show();
}

void RealCareerUI::RewardsClosed(int) { Menu().AnimateCoinCounter(std::exchange(pendingCoins, 0)); }

// ---- Menu entry ----

namespace {

class RealCareerMenu final : public MenuMode {
public:
    RealCareerMenu() {
        name = "career", titleKey = "label_career";
        game = GameType::RealCareer;
        teamKey = Core::SelectedRealCareerTeamIDKey;
        resultTypes = {Core::TypeRealCareer};
        hasOwnEndScreen = true;
    }

    void Prepare() override { RealCareer::Load(); }
    IGameModeProgress* Progress() override { return &RealCareerProgress::Instance(); }
    bool IsSaveReadable() override { return RealCareer::Load() || TeamId() == 0; }

    /// The current league and match, such as "League 10 · Match 6".
    std::string ProgressText() override {
        if (!RealCareer::Load()) return {};
        const SeasonScheduleGame* next = RealCareerSchedule::Instance().NextGame();
        return Format("{0} · {1}", Format(Loc::Get("label_league_x"), RealCareerProgress::Instance().MyLeagueId()),
                      next ? Format(Loc::Get("match_num"), next->round) : Loc::Get("season_complete"));
    }

    /// Resets the game type, so that the player's club wears its normal kits outside the career.
    void Leave() override { GameInfo::Instance().gameType = GameType::Unknown; }

    void Open(bool skipOverview) override {
        RealCareer::Load() ? MenuMode::Open(skipOverview) : MainMenu::Instance()->SelectTeam(*this);
    }
    void OnTeamChosen(int id, KitType, int) override {
        MainMenu& menu = *MainMenu::Instance();
        RealCareer::Start(id) ? menu.OpenEntry(this) : menu.ShowError();
    }

    /// Uses the home kit for home matches and the away kit for away matches.
    TeamChoice CurrentTeamChoice() override {
        TeamChoice current = MenuMode::CurrentTeamChoice();
        const SeasonScheduleGame* next = RealCareerSchedule::Instance().NextGame();
        if (next) current.kit = next->homeTeamId == TeamId() ? KitType::Home : KitType::Away;
        return current;
    }
};

const Registration<MenuMode, RealCareerMenu> kRealCareerMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
