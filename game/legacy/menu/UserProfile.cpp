// The profile screen: the player's progress with their club in the season and their nation in the tournament.

#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/TeamStat.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {

/// The player's profile for a game mode. It shows their team, ratings and results, and has buttons to continue or start
/// again.
class UserProfile final : public Component, public IConfirmWindowClient {
public:
    static void Describe(Type<UserProfile>& type) {
        type.Field("mode", &UserProfile::modeName);
        type.Field("none", &UserProfile::noTournamentObjects);
        type.Field("some", &UserProfile::tournamentObjects);
        type.Fields<&UserProfile::flag>();
        type.Field("name", &UserProfile::teamName);
        type.Fields<&UserProfile::stage>();
        type.Field("ratings", &UserProfile::teamStats);
        type.Field("results", &UserProfile::tournamentStats);
        type.Action("ContinueClicked", &UserProfile::ContinueClicked);
        type.Action("ShowConfirmWindow", &UserProfile::ShowConfirmWindow);
    }

    void Setup() {
        overview = {};
        const bool hasProgress = Mode().GetOverview(overview);
        const TeamDefinition* team = hasProgress ? Database::Get<TeamDatabase>().GetTeamById(overview.teamId) : nullptr;
        noTournamentObjects->SetActive(!team);
        tournamentObjects->SetActive(team);
        if (!team) return;
        flag->SetSprite(TeamDisplay::BadgeOf(*team));
        teamName->SetContent(TeamDisplay::ShortNameOf(*team));
        stage->SetContent(overview.stage);
        teamStats->SetStats(team->stats.attack, team->stats.midfield, team->stats.defense);
        const int counts[] = {overview.wins, overview.draws, overview.losses};
        for (size_t i = 0; i < std::size(counts); ++i) tournamentStats[i]->SetValue(counts[i]);
    }

    /// Opens the game mode with the player's current team, or lets them choose a team if they have none.
    void ContinueClicked() {
        AudioManager::PlayClickSound();
        MainMenu::Instance()->OpenEntry(&Mode());
    }

    void ShowConfirmWindow() { MainMenu::Instance()->ShowConfirmDialog(*this, overview.quitQuestion); }
    void DialogConfirm(ConfirmWindowContext) override {
        overview.quitCompetition();
        MainMenu::Instance()->OpenEntry(&Mode());
    }

private:
    MenuMode& Mode() const { return dynamic_cast<MenuMode&>(*FindEntry(modeName)); }

    std::string modeName;
    Ref<Object> noTournamentObjects, tournamentObjects;
    Ref<Image> flag;
    Ref<Text> teamName, stage;
    Ref<TeamStatsUI> teamStats;
    std::vector<Ref<TeamStat>> tournamentStats;  // wins, draws and losses
    ModeOverview overview;
};

class UserProfileScreen final : public MenuScreen {
public:
    static void Describe(Type<UserProfileScreen>& type) {
        type.Base<MenuScreen>();
        type.Fields<&UserProfileScreen::profiles>();
    }
    void Show() override {
        UpdateTexts();
        MenuScreen::Show();
    }
    void UpdateTexts() override {
        for (const auto& profile : profiles) profile->Setup();
    }

private:
    std::vector<Ref<UserProfile>> profiles;
};

const ComponentRegistration<UserProfile> kUserProfile;
const ComponentRegistration<UserProfileScreen> kUserProfileScreen;

// ---- Menu entry ----

class ProfileMenu final : public MenuEntry {
public:
    ProfileMenu() { name = "legacy/profile", titleKey = "menu_profile", context = MenuContext::UserProfile; }
};

const Registration<MenuEntry, ProfileMenu> kProfileMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
