// Part of Career: creates the training map, and shows the progress made since the player was last here.

#include "game/menu/app/MainMenu.h"
#include "game/menu/training/Career.h"
#include "game/modes/Leveling.h"

namespace Corvane::KeldarFootball {

namespace {

// The x position of the first node, the horizontal distance between nodes, and the y position of nodes beside the road.
constexpr float kFirstX = 260, kNodeSpacing = 240, kBesideRoadY = 130;

/// The position of the node with this index on the road. Fractional indices are positions between two nodes.
Vec2 PointOnRoad(float node) { return {kFirstX + kNodeSpacing * node, -200 + 110 * std::sin(Radians(60 * node))}; }
bool IsOnRoad(Vec2 position) { return position.y != kBesideRoadY; }

/// Whether a node is beside the road. This applies to special levels and to the node for choosing a club.
bool IsBesideRoad(const CareerDefinition& node) {
    return node.type == CareerNodeType::Interactive || node.type == CareerNodeType::Special;
}

std::string_view TemplateOf(CareerNodeType type) {
    switch (type) {
        case CareerNodeType::Interactive:
            return "menu/map/club";
        case CareerNodeType::Reward:
            return "menu/map/trophy";
        case CareerNodeType::Special:
            return "menu/map/special";
        default:
            return "menu/map/level";
    }
}

}  // namespace

void Career::Setup(CareerProgress& careerProgress) {
    progress = &careerProgress;
    CreateNodes();
    AddMissingProgressNodes();
    ShowLastResult();
    AddScenery();
}

void Career::CreateNodes() {
    float nextIndex = 0;
    for (const CareerDefinition& definition : Database::Get<CareerDatabase>().AllLevels()) {
        const Vec2 position =
            IsBesideRoad(definition) ? Vec2(PointOnRoad(nextIndex - 0.5f).x, kBesideRoadY) : PointOnRoad(nextIndex++);
        static_cast<CareerNode&>(AddNode(TemplateOf(definition.type), definition.id, position)).Setup(definition);
    }
    std::vector<Vec2> roadPoints;
    for (float index = -2; index <= nextIndex + 1; index += 0.125f) roadPoints.push_back(PointOnRoad(index));
    road->SetPath(std::move(roadPoints));
}

std::vector<Vec2> Career::PathBetween(Vec2 start, Vec2 end) const {
    if (!IsOnRoad(start) || !IsOnRoad(end)) return {start, end};
    std::vector<Vec2> points;
    const float firstIndex = (start.x - kFirstX) / kNodeSpacing, lastIndex = (end.x - kFirstX) / kNodeSpacing;
    for (float share = 0; share <= 1; share += 0.125f)
        points.push_back(PointOnRoad(Lerp(firstIndex, lastIndex, share)));
    return points;
}

/// Scatters scenery across the map. Keeps the road, the nodes and the paths to nodes beside the road clear.
void Career::AddScenery() {
    std::vector<Rect> occupied;
    std::vector<const Polyline*> paths;
    for (const Ref<MapNode>& node : Nodes()) {
        occupied.push_back({node->MapPosition() - Vec2(110, 130), Vec2(220)});
        if (!IsOnRoad(node->MapPosition()))
            paths.insert(paths.end(), node->incomingLines.begin(), node->incomingLines.end());
    }
    ScatterScenery(occupied, std::move(paths));
}

/// Adds progress records for nodes that have none, such as special levels.
void Career::AddMissingProgressNodes() {
    bool saveNeeded = false;
    ForEachNode([&](const CareerNode& node) {
        if (progress->GetProgressById(node.Id())) return;
        progress->SetProgress(node.Id(), {});
        saveNeeded = true;
    });
    if (saveNeeded) progress->SaveProgress();
}

void Career::ShowLastResult() {
    GameInfo& gameInfo = GameInfo::Instance();
    const bool isFromLevel = gameInfo.gameType == GameType::Pratcise;
    CareerNode* played = isFromLevel ? FindNode(std::exchange(gameInfo.pratciseId, 0)) : nullptr;
    const bool isWon = played && std::exchange(gameInfo.mapUpdate, {}).careerAnim;

    std::vector<Ref<MapNode>> unlocked;
    ForEachNode([&](CareerNode& node) {
        const auto& previous = node.Definition().previousNodes;
        node.UpgradeProgress(progress->GetProgressById(node.Id()), false);
        const bool isNew = isWon && IsOpen(node) && std::ranges::count(previous, played->Id()) > 0;
        for (const int previousId : previous) {
            if (const CareerNode* previousNode = FindNode(previousId)) {
                AddLine(*previousNode, node, !isNew && node.State() != NodeState::Locked);
            }
        }
        if (!isNew) return;
        node.UpgradeProgress(nullptr, true);
        unlocked.push_back(&node);
    });

    StartRoutine(AnimateXpBar(isWon && played->Definition().type == CareerNodeType::Pratcise));
    focusedNode = played && (!isWon || !unlocked.empty()) ? played : FindNextNode();
    ScrollToFocusedNode();
    if (unlocked.empty()) return;
    const Ref<MapNode> next(FindNode(played->Definition().nextNodeId));
    const bool isNextNew = std::ranges::count(unlocked, next.Get(), &Ref<MapNode>::Get) > 0;
    UnlockNodes(played, unlocked, isNextNew ? next : unlocked.front());
}

/// Scrolls to the focused node, and selects it if it is open.
void Career::ScrollToFocusedNode() {
    SetScroll(*focusedNode);
    if (IsOpen(*focusedNode)) UnlockNodes(nullptr, {}, FindNode(focusedNode->Id()));
}

/// Shows the map. After a visit to the home screen or the team selection, scrolls to the next open node.
void Career::Show() {
    const bool showsNextNode = std::exchange(shouldShowNextNode, false) && Menu().PreviousSelectedContext.id <= 0;
    MapScreen::Show();
    if (!showsNextNode) return;
    focusedNode = FindNextNode();
    ScrollToFocusedNode();
}

void Career::ResetWindow() {
    shouldShowNextNode |= !IsHidden();
    MapScreen::ResetWindow();
}

/// Shows the player's XP. If `hasGainedXp` is true, animates the XP point just earned, and switches to the next level
/// if the player has reached it.
Routine Career::AnimateXpBar(bool hasGainedXp) {
    const int xp = Leveling::Instance().CurrentXp();
    xpBar->Setup(hasGainedXp ? xp - 1 : xp);
    if (!hasGainedXp) co_return;
    co_await Until([this] { return !IsHidden() && !MenuScreen::IsAnimating(); });
    xpBar->StartLerp(xp);
    constexpr float kNextLevelDelay = 2;
    co_await RealSeconds(kNextLevelDelay);
    xpBar->Setup(xp);
}

/// The node to show when the map opens: preferably a trophy to claim, then an open node on the road, then an open node
/// beside it. If no node is open, returns the last one.
const CareerNode* Career::FindNextNode() const {
    const CareerNode* found = nullptr;
    const auto rank = [](const CareerNode& node) {
        if (node.Definition().type == CareerNodeType::Reward) return 0;
        return IsBesideRoad(node.Definition()) ? 2 : 1;
    };
    ForEachNode([&](const CareerNode& node) {
        if (IsOpen(node) && (!found || rank(node) < rank(*found))) found = &node;
    });
    return found ? found : static_cast<const CareerNode*>(Nodes().back().Get());
}

}  // namespace Corvane::KeldarFootball
