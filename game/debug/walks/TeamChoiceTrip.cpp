// "menu/team-choice" opens the choice of a club from the training map. Its walk takes the third club of America.

#include "engine/app/App.h"
#include "engine/base/EnumName.h"
#include "engine/base/Format.h"
#include "game/debug/walks/MenuTrip.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/NodeMap.h"
#include "game/menu/pieces/teams/TeamList.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr const char* kTeams = "Choice/Teams";

class TeamChoiceTrip : public MenuTrip {
public:
    TeamChoiceTrip() { name = "team-choice", isWalk = false; }

    Routine Go(MenuGuide& guide, std::string) override {
        constexpr int kClubNode = 5;
        co_await guide.GoTo("training");
        const auto* map = dynamic_cast<NodeMap*>(Training().Window());
        const NodeMapNode* node = map ? map->GetNodeById(kClubNode) : nullptr;
        if (!node) co_return;
        Thumbs& hands = guide.Hands();
        if (!hands.CanTouch(node)) co_await hands.Reveal(node);
        co_await hands.Tap(node);
        co_await guide.Settle();
        co_await hands.Tap("Details/Play");
        co_await Until([] { return MainMenu::Instance()->Shown() == "team-selection"; });
        co_await guide.Settle();
    }

protected:
    static MenuMode& Training() { return *FindMode(GameType::Pratcise); }
};

class TeamChoiceWalk final : public TeamChoiceTrip {
public:
    TeamChoiceWalk() { name = "team-choice/walk", isWalk = true; }

    Routine Go(MenuGuide& guide, std::string detail) override {
        constexpr int kThird = 2;
        co_await TeamChoiceTrip::Go(guide, std::move(detail));
        Thumbs& hands = guide.Hands();
        const Ref<TeamList> list(hands.Find(kTeams)->Get<TeamList>());
        while (list->Region() != TeamTypeFlag::America) co_await hands.Tap("Teams/Region/Next");
        co_await hands.Tap(&list->TileOf(kThird));
        co_await guide.Settle();
        const int wanted = list->Team()->id;
        co_await hands.Tap("Choice/Accept");
        co_await Until([] { return MainMenu::Instance()->Shown() == "training"; });
        co_await guide.Settle();
        const TeamChoice kept = Training().CurrentKit();
        Report(Format("choice mode={0} team={1} kit={2} stored={3}", Training().name, wanted, EnumName(kept.kit),
                      kept.id == wanted ? "yes" : "no"));
    }
};

const Joins<MenuTrip, TeamChoiceTrip> kTeamChoiceTrip;
const Joins<MenuTrip, TeamChoiceWalk> kTeamChoiceWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
