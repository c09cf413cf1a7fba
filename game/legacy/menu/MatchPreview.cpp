// "legacy/carousel-preview": shows the next match of the current mode, with a Play button.

#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/TeamStat.h"
#include "game/match/crew/TeamBadge.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball::UI {

namespace {

// SetTeams supplies the data and UpdateTexts draws it, so the screen can be redrawn later without
// looking up the teams again.
class MatchPreview final : public MenuScreen {
public:
    static void Describe(Type<MatchPreview>& type) {
        type.Base<MenuScreen>();
        type.Fields<&MatchPreview::home, &MatchPreview::away, &MatchPreview::title>();
        type.Action("PlayClicked", &MatchPreview::PlayClicked);
    }

    void SetTeams(int homeId, int awayId, GameType type) {
        const auto& teams = Database::Get<TeamDatabase>();
        home.team = teams.GetTeamById(homeId);
        away.team = teams.GetTeamById(awayId);
        mode = FindMode(type);
        UpdateTexts();
    }
    void UpdateTexts() override {
        // Until SetTeams has found a mode there is nothing to draw, and the team pointers may
        // still be null.
        if (!mode) return;
        title->SetContent(Loc::Get(mode->titleKey));
        home.Show();
        away.Show();
    }

    // Needs the mode found by SetTeams; the match itself is started by that mode's screen.
    void PlayClicked() { mode->ModeScreen()->PlayMatch(); }
    void BackClicked() override { Menu().CancelMatchPreview(); }

private:
    struct Side {
        static void Describe(Type<Side>& type) {
            type.Fields<&Side::badge>();
            type.Field("ratings", &Side::stats);
        }
        // Requires a team, because the pointer is used without a check.
        void Show() const {
            badge->SetTeam(*team);
            stats->SetStats(team->stats.attack, team->stats.midfield, team->stats.defense);
        }
        Ref<Team> badge;
        Ref<TeamStatsUI> stats;
        // Points to a definition obtained from TeamDatabase; this struct does not own it.
        const TeamDefinition* team = nullptr;
    };
    Side home, away;
    Ref<Text> title;
    const MenuMode* mode = nullptr;
};

const ComponentRegistration<MatchPreview> kMatchPreview;

class CarouselPreviewMenu final : public MenuEntry {
public:
    CarouselPreviewMenu() { name = "legacy/carousel-preview", titleKey = "match_preview"; }

    /// Shows the match preview in place of the game mode's screen. The Back button returns to that screen.
    void Open(bool /*level*/) override {
        MainMenu& menu = *MainMenu::Instance();
        MenuMode* mode = menu.CurrentMode();
        // The order matters: SetUpNextMatch runs once a mode and its screen are known, and before
        // GameInfo is read below. If it returns false, the preview does not open.
        if (!mode || !mode->ModeScreen() || !mode->ModeScreen()->SetUpNextMatch()) return;
        const GameInfo& next = GameInfo::Instance();
        // The teams are set before the screen is shown. The cast to a reference throws if the
        // entry's screen is not a MatchPreview.
        dynamic_cast<MatchPreview&>(*Screen()).SetTeams(next.homeTeamId, next.awayTeamId, next.gameType);
        menu.ShowScreen(*mode, Screen(), titleKey);
    }
};

const Registration<MenuEntry, CarouselPreviewMenu> kCarouselPreviewMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball::UI
