// The scene "menu/team-choice" opens the club selection of the training map. "menu/team-choice/walk" also chooses the
// third American club.

#include "engine/app/App.h"
#include "engine/base/EnumName.h"
#include "engine/base/Format.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/MapScreen.h"
#include "game/menu/pieces/teams/TeamList.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr const char* kTeams = "Choice/Teams";

class TeamChoiceScenario : public MenuScenario {
public:
    TeamChoiceScenario() { name = "team-choice", quitsWhenDone = false; }

    Routine Run(MenuNavigator& navigator, std::string) override {
        constexpr int kClubNode = 5;
        co_await navigator.GoTo("training");
        const auto* map = dynamic_cast<MapScreen*>(Training().ModeScreen());
        // Somebody who taps along can start a level, which destroys the menu.
        const Ref<const MapNode> node(map ? map->GetNodeById(kClubNode) : nullptr);
        SimulatedTouches& touches = navigator.Touches();
        if (node && !touches.CanTouch(node)) co_await touches.ScrollIntoView(node);
        if (node) co_await touches.Tap(node);
        co_await navigator.WaitUntilScreenReady();
        if (node) co_await touches.Tap("Details/Play");
        co_await Until([&] { return !node || MainMenu::Instance()->CurrentScreenName() == "team-selection"; });
        co_await navigator.WaitUntilScreenReady();
    }

protected:
    static MenuMode& Training() { return *FindMode(GameType::Pratcise); }
};

class TeamChoiceWalk final : public TeamChoiceScenario {
public:
    TeamChoiceWalk() { name = "team-choice/walk", quitsWhenDone = true; }

    Routine Run(MenuNavigator& navigator, std::string argument) override {
        constexpr int kThird = 2;
        co_await TeamChoiceScenario::Run(navigator, std::move(argument));
        SimulatedTouches& touches = navigator.Touches();
        const Ref<TeamList> list(touches.FindVisibleObject(kTeams)->Get<TeamList>());
        while (list->Region() != TeamTypeFlag::America) co_await touches.Tap("Teams/Region/Next");
        co_await touches.Tap(&list->TileObjectAt(kThird));
        co_await navigator.WaitUntilScreenReady();
        const int wanted = list->SelectedTeam()->id;
        co_await touches.Tap("Choice/Accept");
        co_await Until([] { return MainMenu::Instance()->CurrentScreenName() == "training"; });
        co_await navigator.WaitUntilScreenReady();
        const TeamChoice kept = Training().CurrentTeamChoice();
        Report(Format("choice mode={0} team={1} kit={2} stored={3}", Training().name, wanted, EnumName(kept.kitType),
                      kept.teamId == wanted ? "yes" : "no"));
    }
};

const Registration<MenuScenario, TeamChoiceScenario> kTeamChoiceScenario;
const Registration<MenuScenario, TeamChoiceWalk> kTeamChoiceWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
