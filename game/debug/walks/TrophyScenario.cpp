// Claims all trophies that the player has won, and prints the state of each.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/debug/walks/TourNavigator.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/trophies/Trophies3.h"

namespace Corvane::KeldarFootball {

namespace {

/// Claims all trophies that the player has won, and prints the state of every trophy. The trophy room must be open.
Routine ClaimAll(MenuNavigator& navigator) {
    const Ref<Trophies3> room(MainMenu::Instance()->FindScreen<Trophies3>("trophies"));
    for (const Ref<Trophy>& card : room->Cards()) {
        const TrophyDefinition& trophy = card->Definition();
        const int tab = trophy.type == GameType::DailyChallenge ? 0 : 1;
        const bool isWon = card->State() == TrophyState::Claimable;
        if (isWon) {
            room->ShowTrophies(tab);
            if (!navigator.Touches().CanTouch(card)) co_await navigator.Touches().ScrollIntoView(card);
            co_await navigator.Touches().Tap(card->GetObject().FindDescendant("Claim"));
        }
        Report(Format("trophy id={0} type={1} tab={2} state={3} now={4}", trophy.id, ModeName(trophy.type), tab,
                      card->State() == TrophyState::Claimed ? "claimed" : "locked",
                      isWon && card->State() == TrophyState::Claimed ? "yes" : "no"));
    }
}

class TrophyWalk final : public MenuScenario {
public:
    TrophyWalk() { name = "trophies/walk"; }
    Routine Run(MenuNavigator& navigator, std::string) override {
        co_await navigator.GoHome(MenuNavigator::BackMethod::HeaderButton);
        co_await navigator.GoTo("trophies");
        co_await ClaimAll(navigator);
    }
};

class TrophyStop final : public SingleVisitStop {
public:
    TrophyStop() { name = "trophies"; }
    Routine TakeStep(TourNavigator& navigator) override {
        co_await navigator.OpenScreen(name);
        if (!navigator.IsScreenOpen(name)) co_return;
        co_await ClaimAll(navigator);
        hasVisited = true;
    }
};

const Registration<TourStop, TrophyStop> kTrophyStop;
const Registration<MenuScenario, TrophyWalk> kTrophyWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
