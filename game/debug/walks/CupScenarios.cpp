// Plays the cups from the menu with simulated touches. One run plays a whole cup with simulated results, another one
// plays the next match or level on the pitch.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/debug/ReportText.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/debug/walks/SimulatedMatch.h"
#include "game/debug/walks/TourNavigator.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/cups/CupUI.h"

namespace Corvane::KeldarFootball {

namespace {

/// The next node for the automated run to play: the first unlocked node that isn't completed or, if there is none, the
/// level with the fewest stars. Once the trophy has been claimed, this is the first node, where the player can choose
/// another team.
const CupDefinition& NextNode(const Cup& cup) {
    CupProgress& store = CupProgress::Get(cup);
    if (store.TrophyIsClaimed()) return cup.Nodes().front();
    const CupDefinition* worst = nullptr;
    for (const CupDefinition& node : cup.Nodes()) {
        const CupProgressNode& record = *store.GetProgressById(node.id);
        const bool isLevel = node.nodeType == CupNodeType::NormalMode;
        if (isLevel && (!worst || record.stars < store.GetProgressById(worst->id)->stars)) worst = &node;
        if (node.nodeType != CupNodeType::QualifyFinal && record.open && !record.completed) return node;
    }
    return *worst;
}

/// The strongest team of the group after the player's current one, so that each attempt at the cup uses a different
/// team.
int NextTeam(const Cup& cup) {
    const auto& groups = cup.Groups().Groups();
    const DefaultTeamGroup* last = cup.Groups().GetGroupForTeam(CupProgress::Get(cup).PlayerTeamId());
    const size_t next = last ? size_t(last - groups.data() + 1) % groups.size() : 0;
    const std::vector<int> teams = groups[next].Teams();
    return *std::ranges::max_element(
        teams, {}, [](int id) { return Database::Get<TeamDatabase>().GetTeamById(id)->stats.Overall(); });
}

/// Base class for automated cup runs. Simulates all matches and levels until the trophy is won or, if
/// `playsRealMatches` is set, plays only the next match or level on the pitch.
class CupScenario : public MenuScenario {
protected:
    CupScenario(const Cup& cup, std::string_view variant) : cup(cup), path(Format("{0}/{1}", cup.name, variant)) {
        name = path;
    }

    void Prepare() override { Store().Prepare(); }

    Routine Run(MenuNavigator& menuNavigator, std::string) override {
        navigator = &menuNavigator;
        stepCount = levelCount = matchCount = stuckCount = 0;
        Report(Format("cup name={0} team={1} done={2} stars={3} needs={4} of={5}", cup.name, Store().PlayerTeamId(),
                      JoinNumbers(FindNodes([](const CupProgressNode& node) { return node.open && node.completed; })),
                      Store().TotalStars(), cup.starsToQualify, Store().MaxStars()));
        CupProgress::DrawCompleted.Subscribe(this,
                                             [this](const CupProgress&, const CupDraw& draw) { latestDraw = draw; });
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
        co_await navigator->GoTo(cup.name);
        constexpr int kMaxSteps = 400;
        bool isOver = false;
        while (!isOver && stuckCount == 0 && stepCount < kMaxSteps) {
            const CupDefinition& next = NextNode(cup);
            isOver = playsRealMatches || next.nodeType == CupNodeType::Trophy;
            co_await PlayNode(next);
        }
        CupProgress::DrawCompleted.Unsubscribe(this);
        if (!playsRealMatches) {
            Report(Format("road name={0} steps={1} levels={2} matches={3} stuck={4}", cup.name, stepCount, levelCount,
                          matchCount, stuckCount));
        }
    }

private:
    CupProgress& Store() const { return CupProgress::Get(cup); }
    CupUI* Map() const { return dynamic_cast<CupUI*>(FindMode(cup.gameType)->ModeScreen()); }

    std::vector<int> FindNodes(bool (*fits)(const CupProgressNode&)) const {
        std::vector<int> ids;
        for (const CupDefinition& node : cup.Nodes()) {
            const CupProgressNode* record = Store().GetProgressById(node.id);
            if (record && fits(*record)) ids.push_back(node.id);
        }
        return ids;
    }
    std::vector<int> OpenNodes() const {
        return FindNodes([](const CupProgressNode& node) { return node.open; });
    }

    // ---- Playing a node ----

    Routine PlayNode(const CupDefinition& node) {
        ++stepCount;
        latestDraw.reset();
        std::vector<int> before = OpenNodes();
        if (node.nodeType == CupNodeType::Interactive) {
            std::erase_if(before, [this](int id) { return Store().GetMatch(id) != nullptr; });
        }
        co_await SelectNode(node.id);
        if (stuckCount > 0) co_return;
        std::string description;
        if (node.nodeType == CupNodeType::Interactive) {
            co_await ChooseTeam();
            description = Format("does=team team={0}", Store().PlayerTeamId());
        } else if (node.nodeType == CupNodeType::NormalMode) {
            ++levelCount;
            co_await Play([] { SimulateLevel(World::Get().random.Range(1, 4)); });
            description = Format("does=level drill={0} stars={1} total={2}", node.pratciseId,
                                 Store().GetProgressById(node.id)->stars, Store().TotalStars());
        } else if (node.nodeType == CupNodeType::Trophy) {
            co_await navigator->Touches().Tap("Details/Play");
            co_await DismissScreen("reward", "Reward/Shade");
            description =
                Format("does=trophy trophy={0}", Database::Get<TrophyDatabase>().GetTrophyByType(cup.gameType)->id);
        } else {
            ++matchCount;
            co_await navigator->Touches().Tap("Details/Play");
            co_await navigator->WaitUntilScreenReady();
            co_await Play([] { SimulateMatch(); });
            description = DescribeMatch(*Store().GetMatch(node.id));
        }
        std::vector<int> opened = OpenNodes();
        std::erase_if(opened, [&](int id) { return std::ranges::count(before, id) > 0; });
        Report(Format("step node={0} {1} opens={2}", node.id, description, JoinNumbers(opened)));
        if (latestDraw) PrintDraw(*latestDraw);
    }

    static std::string DescribeMatch(const CupMatchProgressNode& match) {
        return Format("does=match enemy={0} score={1}:{2}{3} done={4}", match.enemyTeamId, match.myScore,
                      match.theirScore, match.wasShootout ? "p" : "", YesNo(match.completed));
    }

    Routine SelectNode(int id) {
        CupUI* map = Map();
        const MapNode* node = map ? map->GetNodeById(id) : nullptr;
        if (!node) ++stuckCount;
        if (!node || map->SelectedNode() == node) co_return;
        SimulatedTouches& touches = navigator->Touches();
        if (!touches.CanTouch(node)) co_await touches.ScrollIntoView(node);
        co_await touches.Tap(node);
        co_await navigator->WaitUntilScreenReady();
        stuckCount += map->SelectedNode() != node;
    }

    Routine ChooseTeam() {
        const int team = NextTeam(cup);
        const bool isAsked = Store().IsQualified();
        co_await navigator->Touches().Tap("Details/Play");
        if (isAsked) {
            constexpr double kReadTime = 0.6;
            co_await RealSeconds(kReadTime);
            co_await navigator->Touches().Tap("ConfirmWindow/Yes");
        }
        co_await Until([] { return MainMenu::Instance()->CurrentScreenName() == "team-selection"; });
        co_await navigator->WaitUntilScreenReady();
        co_await navigator->ChooseTeam(team);
        co_await navigator->WaitUntilScreenReady();
    }

    /// If `playsRealMatches` is set, plays the match or level on the open screen. Otherwise, calls `simulate` to
    /// simulate its result. Then dismisses the screens that follow.
    Routine Play(std::function<void()> simulate) {
        const bool isMatch = MainMenu::Instance()->CurrentScreenName() == "quick-match" ||
                             MainMenu::Instance()->FindScreen("quick-match");
        const char* button =
            isMatch && navigator->Touches().FindVisibleObject("QuickMatch/Play") ? "QuickMatch/Play" : "Details/Play";
        co_await navigator->Touches().Tap(button);
        if (playsRealMatches) {
            co_await navigator->PlayPendingMatch();
        } else {
            co_await navigator->PlayPendingMatch(std::move(simulate));
        }
        if (MainMenu::Instance()->CurrentScreenName() == "finished")
            co_await DismissScreen("finished", "Finished/Continue");
        co_await navigator->WaitUntilScreenReady();
    }

    Routine DismissScreen(std::string_view screen, const char* control) {
        co_await Until([screen] { return MainMenu::Instance()->CurrentScreenName() == screen; });
        co_await navigator->WaitUntilScreenReady();
        co_await navigator->Touches().Tap(control);
        co_await Until([screen] { return MainMenu::Instance()->CurrentScreenName() != screen; });
        co_await navigator->WaitUntilScreenReady();
    }

    void PrintDraw(const CupDraw& draw) const {
        for (const SeasonTable& group : draw.groups) {
            std::vector<int> teams, points;
            for (const SeasonProgressTeam& row : group) {
                teams.push_back(row.clubId);
                points.push_back(row.NumPoints());
            }
            const std::string letter(1, char('A' + group.front().groupNum - 1));
            Report(Format("group name={0} teams={1} points={2}", letter, JoinNumbers(teams), JoinNumbers(points)));
        }
        for (const CupTie& tie : draw.ties) {
            Report(Format("tie round={0} teams={1}+{2} score={3} winner={4}", tie.round, tie.firstTeamId,
                          tie.secondTeamId, tie.score ? Format("{0}:{1}", tie.score->home, tie.score->away) : "-",
                          tie.winnerId));
        }
    }

    const Cup& cup;
    const std::string path;
    MenuNavigator* navigator = nullptr;
    std::optional<CupDraw> latestDraw;
    int stepCount = 0, levelCount = 0, matchCount = 0, stuckCount = 0;
};

struct CupRoad final : CupScenario {
    explicit CupRoad(const Cup& cup) : CupScenario(cup, "road") {}
};
struct CupPlay final : CupScenario {
    explicit CupPlay(const Cup& cup) : CupScenario(cup, "play") { playsRealMatches = true; }
};

/// Plays a cup until its trophy has been won.
class CupStop final : public TourStop {
public:
    explicit CupStop(const Cup& cup) : cup(cup) { name = cup.name; }
    bool IsDone() const override { return CupProgress::Get(cup).TrophyIsClaimed(); }

    Routine TakeStep(TourNavigator& navigator) override {
        co_await navigator.OpenScreen(name);
        const auto* map = dynamic_cast<CupUI*>(FindMode(cup.gameType)->ModeScreen());
        if (!navigator.IsScreenOpen(name) || !map) co_return;
        const CupDefinition& node = NextNode(cup);
        const int team = NextTeam(cup);
        co_await navigator.PlayMapNode(*map, node.id);
        if (node.nodeType == CupNodeType::Interactive) {
            co_await navigator.WaitUntilScreenReady();
            if (navigator.IsScreenOpen("team-selection")) co_await navigator.ChooseTeam(team);
        } else if (node.nodeType == CupNodeType::NormalMode) {
            co_await navigator.PlayPendingMatch();
        } else if (node.nodeType != CupNodeType::Trophy) {
            co_await navigator.PlayMatchFromPreview();
        }
    }

private:
    const Cup& cup;
};

const Registration<TourStop, Each<CupStop, Cup>> kCupStops;
const Registration<MenuScenario, Each<CupRoad, Cup>> kCupRoads;
const Registration<MenuScenario, Each<CupPlay, Cup>> kCupPlays;

}  // namespace

}  // namespace Corvane::KeldarFootball
