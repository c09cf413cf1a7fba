// Part of CupUI: creates the map of a cup, and shows the progress made since the player was last here.

#include "engine/ui/SafeArea.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/cups/CupUI.h"

namespace Corvane::KeldarFootball {

namespace {

// The layout of the map. Positions are relative to its left edge and vertical centre.
constexpr float kFirstX = 260, kLevelSpacing = 240;
constexpr float kGaugeDistance = 470, kGaugeY = 210, kMatchesDistance = 900, kMatchSpacing = 360;
constexpr float kLegSpacing = 300, kTieSpacing = 720, kLegY = -215, kTieY = 50;  // for cups with two-legged ties
constexpr float kBehindTrophy = 1000;

float RoadY(int step) { return -150 + 90 * std::sin(Radians(60 * float(step))); }

/// The number of segments between two neighbouring points of a smoothed path (a cubic Hermite spline).
constexpr int kSegments = 8;
std::vector<Vec2> Smooth(const std::vector<Vec2>& points) {
    std::vector<Vec2> curve;
    const auto at = [&](int i) { return points[size_t(std::clamp(i, 0, int(points.size()) - 1))]; };
    for (int i = 0; i + 1 < int(points.size()); ++i) {
        const Vec2 from = at(i), to = at(i + 1);
        const Vec2 startSlope = (to - at(i - 1)) / (to.x - at(i - 1).x),
                   endSlope = (at(i + 2) - from) / (at(i + 2).x - from.x);
        for (int part = 0; part < kSegments; ++part) {
            const float t = float(part) / kSegments, s = 1 - t, width = to.x - from.x;
            curve.push_back({Lerp(from.x, to.x, t), from.y * (1 + 2 * t) * s * s + startSlope.y * width * t * s * s +
                                                        to.y * t * t * (3 - 2 * t) - endSlope.y * width * t * t * s});
        }
    }
    curve.push_back(points.back());
    return curve;
}

std::string_view TemplateOf(const CupProgress& progress, const CupDefinition& node) {
    switch (node.nodeType) {
        case CupNodeType::Interactive:
            return "menu/cups/team";
        case CupNodeType::NormalMode:
            return "menu/cups/level";
        case CupNodeType::Trophy:
            return "menu/cups/trophy";
        default:
            return progress.cup.HasTwoLegs() ? "menu/cups/leg" : "menu/cups/match";
    }
}

}  // namespace

void CupUI::Setup(CupProgress& newProgress) {
    progress = &newProgress;
    CreateNodes();
    CreateLines();
    ShowLastResult();
    AddScenery();
}

// ---- Road ----

void CupUI::CreateNodes() {
    const bool hasTwoLegs = progress->cup.HasTwoLegs();
    std::vector<Vec2> points{{kFirstX - 2 * kLevelSpacing, RoadY(-2)}, {kFirstX - kLevelSpacing, RoadY(-1)}};
    int step = 0, match = 0;
    Vec2 last{kFirstX - kLevelSpacing, 0};
    float firstMatch = 0;
    for (const CupDefinition& node : progress->cup.Nodes()) {
        if (node.nodeType == CupNodeType::QualifyFinal) {
            gaugePosition = {last.x + kGaugeDistance, kGaugeY};
            firstMatch = last.x + kMatchesDistance;
            if (hasTwoLegs) points.push_back({gaugePosition.x, kLegY});
            continue;
        }
        const bool isLevel = firstMatch == 0, isTrophy = node.nodeType == CupNodeType::Trophy;
        const float beyond = hasTwoLegs && !isTrophy ? kTieSpacing * float(match / 2) + kLegSpacing * float(match % 2)
                             : isTrophy              ? last.x + kMatchSpacing - firstMatch
                                                     : kMatchSpacing * float(match);
        last = {isLevel ? kFirstX + kLevelSpacing * float(step) : firstMatch + beyond,
                hasTwoLegs && !isLevel ? kLegY : RoadY(step)};
        ++step;
        if (!isLevel) ++match;
        points.push_back(last);
        static_cast<CupNode&>(AddNode(TemplateOf(*progress, node), node.id, last)).Setup(progress->cup, node);
    }
    for (int i = 1; i <= 3; ++i) {
        points.push_back({last.x + kMatchSpacing * float(i), hasTwoLegs ? kLegY : RoadY(step - 1 + i)});
    }
    roadPoints = Smooth(points);
    road->SetPath(roadPoints);
    LayoutRect& content = *scrollMain->ContentObject()->GetLayoutRect();
    content.SetSize({last.x + kBehindTrophy, content.Size().y});
    if (hasTwoLegs) CreateTiePanels();
}

void CupUI::CreateTiePanels() {
    const auto& matches = progress->Matches();
    for (size_t i = 0; i + 1 < matches.size(); i += 2) {
        const bool isFinal = progress->IsFinal(matches[i]);
        Object* created = GetWorld().Spawn(isFinal ? "menu/cups/final" : "menu/cups/tie", scrollMain->ContentObject());
        const float x = FindNode(matches[i].levelId)->MapPosition().x + (isFinal ? 0 : kLegSpacing / 2);
        created->GetLayoutRect()->SetPosition({x, kTieY});
        tiePanels.push_back(created->Get<CupTiePanel>());
    }
}

/// The section of the road between two nodes, as a list of points.
std::vector<Vec2> CupUI::PathBetween(Vec2 start, Vec2 end) const {
    const auto first = std::ranges::find(roadPoints, start), last = std::ranges::find(roadPoints, end);
    return {first, last + 1};
}

/// Connects neighbouring nodes with lines. There is no line between the last level and the first match, because the
/// gauge is there. Two-legged ties have no lines either.
void CupUI::CreateLines() {
    CupNode* before = nullptr;
    ForEachNode([&](CupNode& node) {
        const bool isLeg = progress->cup.HasTwoLegs() && node.Definition().IsMatch();
        const bool begins = before && !before->Definition().IsMatch() && node.Definition().IsMatch();
        if (before && !begins && !isLeg) AddLine(*before, node, false);
        before = &node;
    });
}

/// Places scenery beside the road, but not behind nodes and panels.
void CupUI::AddScenery() {
    std::vector<Rect> occupied;
    ForEachNode([&](const CupNode& node) {
        const bool isTrophy = node.Definition().nodeType == CupNodeType::Trophy;
        const Vec2 size = node.Definition().IsMatch() ? Vec2(350, 220) : isTrophy ? Vec2(340, 440) : Vec2(270, 220);
        occupied.push_back({node.MapPosition() - Vec2(size.x / 2, isTrophy ? 160 : 110), size});
    });
    for (const Ref<CupTiePanel>& tie : tiePanels) {
        const LayoutRect& rect = *tie->GetObject().GetLayoutRect();
        occupied.push_back({rect.PivotInParent() - rect.Size() / 2.0f, rect.Size()});
    }
    ScatterScenery(occupied);
}

// ---- Display ----

void CupUI::UpdateNode(MapNode& node) {
    static_cast<CupNode&>(node).Show(*progress, false);
    UpdateTiePanels();
}

void CupUI::UpdateTiePanels() {
    for (const Ref<CupTiePanel>& tie : tiePanels) {
        tie->Show(*progress, progress->Matches()[2 * size_t(&tie - tiePanels.data())]);
    }
}

void CupUI::UpdateNodes() {
    const CupNode* before = nullptr;
    ForEachNode([&](CupNode& node) {
        const CupProgressNode& record = *progress->GetProgressById(node.Id());
        const bool isNew = record.open && !record.seen;
        UpdateNode(node);
        if (isNew) node.Show(*progress, true);
        for (const Ref<Polyline>& line : node.incomingLines)
            line->completedFraction = before->State() == NodeState::Complete && !isNew;
        before = &node;
    });
    kitButton->SetActive(progress->PlayerTeamId() > 0);
}

/// Plays the unlock animation of all newly unlocked nodes. `completedNode` is the node that the player has just
/// completed, or nullptr.
void CupUI::AnimateNewNodes(CupNode* completedNode) {
    UpdateNodes();
    std::vector<Ref<MapNode>> unlocked;
    ForEachNode([&](CupNode& node) {
        const CupProgressNode& record = *progress->GetProgressById(node.Id());
        if (record.open && !record.seen) unlocked.push_back(&node);
    });
    progress->MarkNodesSeen();
    Ref<MapNode> next = completedNode ? FindNodeAfter(*completedNode) : nullptr;
    if (!unlocked.empty()) next = unlocked.back();
    if (next) UnlockNodes(completedNode, unlocked, next);
}

void CupUI::ShowLastResult() {
    GameInfo& gameInfo = GameInfo::Instance();
    // Clear the ID even if it belongs to another cup. This happens if the player previewed a match there without
    // playing it.
    const int id = std::exchange(gameInfo.pratciseId, 0);
    CupNode* played = gameInfo.gameType == progress->cup.gameType ? FindNode(id) : nullptr;
    const MapUpdate update = played ? std::exchange(gameInfo.mapUpdate, {}) : MapUpdate();
    starsBefore = update.oldStars;
    starsAfter = update.newStars;
    gauge->Setup(*progress, starsAfter - starsBefore, update.wasQualified);
    if (update.matchLost) lostMatch = played;
    AnimateNewNodes(update.careerAnim ? played : nullptr);
    if (starsAfter > 0) played->ShowStars(starsBefore);
    lastPlayedNode = played;
}

/// Shows a speech bubble about a lost match. Places it below the match, so that the teams and the score stay visible.
void CupUI::ShowDefeatBubble(const CupNode& match) {
    constexpr Vec2 kBelow{-150, -80};
    defeatAnchor->GetLayoutRect()->SetPosition(match.MapPosition() + kBelow);
    bublinka->ShowBublinkaEvent(progress->DefeatText(*progress->GetMatch(match.Id())), *scrollMain->ContentObject());
}

/// The node that the player should play next. If they need more stars to qualify, this can be a completed level with
/// stars left to win. Once the cup is won, it is the team selection.
CupNode* CupUI::FindNextNode() const {
    CupNode *next = nullptr, *again = nullptr;
    ForEachNode([&](CupNode& node) {
        const CupProgressNode& record = *progress->GetProgressById(node.Id());
        if (!next && record.open && !record.completed) next = &node;
        const bool isLevel = node.Definition().nodeType == CupNodeType::NormalMode;
        if (!again && isLevel && record.completed && record.stars < 3) again = &node;
    });
    if (progress->OpenButCantQualify() && again) return again;
    return next ? next : static_cast<CupNode*>(Nodes().front().Get());
}

/// The node to select after the player has completed `played`. A level stays selected, because levels can be repeated.
CupNode* CupUI::FindNodeAfter(CupNode& played) const {
    return played.Definition().nodeType == CupNodeType::NormalMode ? &played : FindNextNode();
}

void CupUI::UpdateSelectedTeam() { AnimateNewNodes(static_cast<CupNode*>(Nodes().front().Get())); }

// ---- Counting stars ----

Routine CupUI::PlayRewardAnimation(MapNode& node) {
    const Ref<CupNode> played(static_cast<CupNode*>(&node));
    const int from = std::exchange(starsBefore, 0), to = std::exchange(starsAfter, 0);
    if (to == 0) co_return;
    co_await played->StarsAnimation(from, to);
    co_await gauge->SliderAnimation();
}

/// Keeps the gauge on the screen while the map scrolls.
void CupUI::KeepGaugeInView() {
    const float mapX = scrollMain->ContentObject()->GetLayoutRect()->Position().x;
    const float wantedX = gaugePosition.x + mapX;
    const float edge = kitButton->GetInParents<SafeArea>()->GetObject().GetLayoutRect()->OffsetMin().x;
    const float shownX = std::clamp(wantedX, gaugeXRange.x + edge, gaugeXRange.y + edge);
    gauge->GetObject().GetLayoutRect()->SetPosition({shownX - mapX, gaugePosition.y});
}

}  // namespace Corvane::KeldarFootball
