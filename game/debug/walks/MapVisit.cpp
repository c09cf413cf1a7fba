// Opens the training map. The scene "map/23" also selects node 23, and "map/road" completes the whole road.

#include "engine/app/App.h"
#include "engine/base/EnumName.h"
#include "engine/base/Format.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/debug/ReportText.h"
#include "game/debug/walks/MenuNavigator.h"
#include "game/debug/walks/MenuScreenLauncher.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/training/Career.h"
#include "game/modes/TrainingNodes.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kChosenClub = 3;  // the club to choose when the road asks for one

class MapVisit final : public Component {
public:
    static void Describe(Type<MapVisit>&) {}

    void OnCreate() override {
        if (GetObject().GetScene()->options == "road") MenuScreenLauncher::UseSeparateSaves(GetWorld(), "road", true);
    }

    void OnStart() override {
        const std::string wanted = GetObject().GetScene()->options;
        GetWorld().MakePersistent(GetObject());
        if (!GetWorld().hasWindow) GetWorld().GetService<DefaultRunTime>().seconds = 0;
        StartRoutine(wanted == "road" ? CompleteRoad() : ShowMap(wanted));
    }

private:
    static Career* Map() { return dynamic_cast<Career*>(FindMode(GameType::Pratcise)->ModeScreen()); }

    /// Loads the menu, as the game does after a match, and opens the training map.
    Routine OpenMap() {
        co_await navigator.LoadMenu();
        if (MainMenu::Instance()->CurrentScreenName() != "training") co_await navigator.GoTo("training");
    }

    // ---- The scenes "map" and "map/23" ----

    Routine ShowMap(std::string node) {
        const double startTime = GetWorld().clock.Time();
        co_await OpenMap();
        const float after = float(GetWorld().clock.Time() - startTime);
        Career* map = Map();
        if (!map) co_return GetWorld().Quit();
        if (!node.empty()) {
            MapNode* wanted = map->GetNodeById(std::atoi(node.c_str()));
            if (!wanted) RejectScene(GetWorld(), "there is no node \"" + node + "\"");
            map->NodeClicked(wanted);
            co_await navigator.WaitUntilScreenReady();
        }
        if (GetWorld().hasWindow) co_return GetObject().Destroy();
        PrintMap(*map, after);
        GetWorld().Quit();
    }

    static void PrintMap(const Career& map, float after) {
        int open = 0, completed = 0;
        for (const Ref<MapNode>& node : map.Nodes()) {
            const NodeState state = static_cast<const CareerNode&>(*node).State();
            open += state == NodeState::Open;
            completed += state == NodeState::Complete;
        }
        Report(Format("map nodes={0} open={1} completed={2} focus={3} after={4:0.00}", int(map.Nodes().size()), open,
                      completed, map.FocusedNode()->Id(), after));
        for (const Ref<MapNode>& node : map.Nodes()) PrintNode(static_cast<const CareerNode&>(*node));
    }

    static void PrintNode(const CareerNode& node) {
        static constexpr std::string_view kStates[] = {"open", "completed", "locked"};
        const CareerDefinition& definition = node.Definition();
        const auto* trophy = Database::Get<TrophyDatabase>().GetTrophyByCareerId(node.Id());
        Report(Format("node id={0} type={1} kind={2} state={3} after={4} drill={5} trophy={6} x={7:0} y={8:0}",
                      node.Id(), EnumName(definition.type), EnumName(definition.pratciseType),
                      kStates[size_t(node.State())], JoinNumbers(definition.previousNodes), definition.pratciseId,
                      trophy ? trophy->id : 0, node.MapPosition().x, node.MapPosition().y));
    }

    // ---- The scene "map/road" ----

    static bool IsOpen(int id) {
        const CareerProgressNode* node = CareerProgress::Instance().GetProgressById(id);
        return node && node->open;
    }
    /// The first unlocked node that isn't completed, or nullptr.
    static const CareerDefinition* NextNode() {
        for (const CareerDefinition& node : Database::Get<CareerDatabase>().AllLevels()) {
            if (IsOpen(node.id) && !CareerProgress::Instance().IsCompleted(node.id)) return &node;
        }
        return nullptr;
    }
    /// The ids of all locked levels, with special levels last.
    static std::vector<int> LockedNodes() {
        std::vector<int> closed, special;
        for (const CareerDefinition& node : Database::Get<CareerDatabase>().AllLevels()) {
            if (!IsOpen(node.id)) (node.type == CareerNodeType::Special ? special : closed).push_back(node.id);
        }
        closed.insert(closed.end(), special.begin(), special.end());
        return closed;
    }

    Routine CompleteRoad() {
        co_await OpenMap();
        int steps = 0;
        for (const CareerDefinition* node = NextNode(); node; node = NextNode(), ++steps) {
            std::vector<int> opened = LockedNodes();
            co_await CompleteNode(*node);
            if (!CareerProgress::Instance().IsCompleted(node->id)) break;
            std::erase_if(opened, [](int id) { return !IsOpen(id); });
            Report(Format("step node={0} type={1} opens={2} home={3}", node->id, EnumName(node->type),
                          JoinNumbers(opened), YesNo(MainMenu::Instance()->IsHomeUnlocked())));
        }
        Report(Format("road steps={0} closed={1}", steps, int(LockedNodes().size())));
        GetWorld().Quit();
    }

    Routine CompleteNode(const CareerDefinition& node) {
        if (node.type == CareerNodeType::Reward) {
            co_await ClaimTrophy(node.id);
        } else if (node.type == CareerNodeType::Interactive) {
            FindMode(GameType::Pratcise)->OnTeamChosen(kChosenClub, KitType::Home, 0);
            co_await navigator.WaitUntilScreenReady();
        } else {
            SaveWin(node);
            co_await OpenMap();
        }
    }

    /// Saves a level as won without playing it.
    static void SaveWin(const CareerDefinition& node) {
        GameInfo& played = GameInfo::Instance();
        played.ResetGame();
        played.SetPratciseGame(node.id);
        const SaveTransaction together;
        CompleteTrainingNode(node);
    }

    /// Claims a trophy by tapping its node on the map, the button in the info panel, and the trophy itself.
    Routine ClaimTrophy(int id) {
        Career* map = Map();
        const MapNode* node = map ? map->GetNodeById(id) : nullptr;
        if (!node) co_return;
        SimulatedTouches& touches = navigator.Touches();
        if (map->SelectedNode() != node) {
            if (!touches.CanTouch(node)) co_await touches.ScrollIntoView(node);
            co_await touches.Tap(node);
            co_await navigator.WaitUntilScreenReady();
        }
        co_await touches.Tap("Details/Play");
        co_await DismissScreen("reward", "Reward/Shade");
        if (MainMenu::Instance()->CurrentScreenName() == "finished")
            co_await DismissScreen("finished", "Finished/Continue");
        if (MainMenu::Instance()->CurrentScreenName() != "training") co_await navigator.GoTo("training");
    }

    Routine DismissScreen(std::string_view screen, const char* control) {
        co_await Until([screen] { return MainMenu::Instance()->CurrentScreenName() == screen; });
        co_await navigator.WaitUntilScreenReady();
        co_await navigator.Touches().Tap(control);
        co_await Until([screen] { return MainMenu::Instance()->CurrentScreenName() != screen; });
        co_await navigator.WaitUntilScreenReady();
    }

    MenuNavigator navigator{*this};
};

const ComponentRegistration<MapVisit> kMapVisit;

}  // namespace

}  // namespace Corvane::KeldarFootball
