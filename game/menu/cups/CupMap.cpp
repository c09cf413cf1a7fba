// Part of CupUI: builds the map of a cup, and shows what has changed when the player returns to it.

#include "engine/ui/SafeArea.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/cups/CupUI.h"

namespace Corvane::KeldarFootball {

namespace {

// Positions on the map, from its left edge and its vertical centre.
constexpr float kFirstX = 260, kStep = 240;
constexpr float kToGauge = 420, kGaugeY = 210, kToMatches = 900, kMatch = 360;
constexpr float kLeg = 300, kTie = 720, kLevelY = -215, kTieY = 50;  // for ties with two legs
constexpr float kBehindTrophy = 1000;

float Wave(int step) { return -150 + 90 * std::sin(Radians(60 * float(step))); }

/// A smooth curve through all points (cubic Hermite), with `kParts` segments between two.
constexpr int kParts = 8;
std::vector<Vec2> Smooth(const std::vector<Vec2>& points) {
    std::vector<Vec2> way;
    const auto at = [&](int i) { return points[size_t(std::clamp(i, 0, int(points.size()) - 1))]; };
    for (int i = 0; i + 1 < int(points.size()); ++i) {
        const Vec2 from = at(i), to = at(i + 1);
        const Vec2 leaves = (to - at(i - 1)) / (to.x - at(i - 1).x),
                   arrives = (at(i + 2) - from) / (at(i + 2).x - from.x);
        for (int part = 0; part < kParts; ++part) {
            const float t = float(part) / kParts, s = 1 - t, width = to.x - from.x;
            way.push_back({Lerp(from.x, to.x, t), from.y * (1 + 2 * t) * s * s + leaves.y * width * t * s * s +
                                                      to.y * t * t * (3 - 2 * t) - arrives.y * width * t * t * s});
        }
    }
    way.push_back(points.back());
    return way;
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

void CupUI::Setup(CupProgress& store) {
    progress = &store;
    MakeNodes();
    MakeLines();
    ShowReturn();
    PlantThings();
}

// ---- Road ----

void CupUI::MakeNodes() {
    const bool hasTwoLegs = progress->cup.HasTwoLegs();
    std::vector<Vec2> points{{kFirstX - 2 * kStep, Wave(-2)}, {kFirstX - kStep, Wave(-1)}};
    int step = 0, match = 0;
    Vec2 last{kFirstX - kStep, 0};
    float firstMatch = 0;
    for (const CupDefinition& node : progress->cup.Nodes()) {
        if (node.nodeType == CupNodeType::QualifyFinal) {
            gaugePlace = {last.x + kToGauge, kGaugeY};
            firstMatch = last.x + kToMatches;
            if (hasTwoLegs) points.push_back({gaugePlace.x, kLevelY});
            continue;
        }
        const bool isLevel = firstMatch == 0, isTrophy = node.nodeType == CupNodeType::Trophy;
        const float beyond = hasTwoLegs && !isTrophy ? kTie * float(match / 2) + kLeg * float(match % 2)
                             : isTrophy              ? last.x + kMatch - firstMatch
                                                     : kMatch * float(match);
        last = {isLevel ? kFirstX + kStep * float(step) : firstMatch + beyond,
                hasTwoLegs && !isLevel ? kLevelY : Wave(step)};
        ++step;
        if (!isLevel) ++match;
        points.push_back(last);
        static_cast<CupNode&>(AddNode(TemplateOf(*progress, node), node.id, last)).Setup(progress->cup, node);
    }
    for (int i = 1; i <= 3; ++i) {
        points.push_back({last.x + kMatch * float(i), hasTwoLegs ? kLevelY : Wave(step - 1 + i)});
    }
    way = Smooth(points);
    road->SetPath(way);
    Rect& content = *scrollMain->ContentObject()->GetRect();
    content.SetSize({last.x + kBehindTrophy, content.Size().y});
    if (hasTwoLegs) MakeTies();
}

void CupUI::MakeTies() {
    const auto& matches = progress->Matches();
    for (size_t i = 0; i + 1 < matches.size(); i += 2) {
        const bool isFinal = progress->IsFinal(matches[i]);
        Object* made = GetWorld().Spawn(isFinal ? "menu/cups/final" : "menu/cups/tie", scrollMain->ContentObject());
        const float x = Node(matches[i].levelId)->MapPosition().x + (isFinal ? 0 : kLeg / 2);
        made->GetRect()->SetPosition({x, kTieY});
        ties.push_back(made->Get<CupTiePanel>());
    }
}

/// The part of the road between two nodes.
std::vector<Vec2> CupUI::WayBetween(Vec2 from, Vec2 to) const {
    const auto first = std::ranges::find(way, from), last = std::ranges::find(way, to);
    return {first, last + 1};
}

/// Adds the lines between the nodes. None leads to the first match, which follows the gauge, or to the legs of a tie,
/// which share a panel.
void CupUI::MakeLines() {
    CupNode* before = nullptr;
    ForEachNode([&](CupNode& node) {
        const bool isLeg = progress->cup.HasTwoLegs() && node.Definition().IsMatch();
        const bool begins = before && !before->Definition().IsMatch() && node.Definition().IsMatch();
        if (before && !begins && !isLeg) AddLine(*before, node, false);
        before = &node;
    });
}

/// Plants things beside the road, but not behind nodes, their stars or the panels of ties.
void CupUI::PlantThings() {
    std::vector<Area> taken;
    ForEachNode([&](const CupNode& node) {
        const bool isTrophy = node.Definition().nodeType == CupNodeType::Trophy;
        const Vec2 size = node.Definition().IsMatch() ? Vec2(350, 220) : isTrophy ? Vec2(340, 440) : Vec2(270, 220);
        taken.push_back({node.MapPosition() - Vec2(size.x / 2, isTrophy ? 160 : 110), size});
    });
    for (const Ref<CupTiePanel>& tie : ties) {
        const Rect& rect = *tie->GetObject().GetRect();
        taken.push_back({rect.PivotInParent() - rect.Size() / 2.0f, rect.Size()});
    }
    Plant(taken);
}

// ---- Display ----

void CupUI::ShowProgress(NodeMapNode& node) {
    static_cast<CupNode&>(node).Show(*progress, false);
    ShowTies();
}

void CupUI::ShowTies() {
    for (const Ref<CupTiePanel>& tie : ties) {
        tie->Show(*progress, progress->Matches()[2 * size_t(&tie - ties.data())]);
    }
}

void CupUI::ShowAll() {
    const CupNode* before = nullptr;
    ForEachNode([&](CupNode& node) {
        const CupProgressNode& record = *progress->GetProgressById(node.Id());
        const bool isNew = record.open && !record.seen;
        ShowProgress(node);
        if (isNew) node.Show(*progress, true);
        for (const Ref<Ribbon>& line : node.lines) line->done = before->State() == NodeState::Complete && !isNew;
        before = &node;
    });
    kitButton->SetActive(progress->Team() > 0);
}

/// Animates the unlocking of nodes that the player hasn't seen open yet, even after a restart of the app.
void CupUI::ShowNews(CupNode* from) {
    ShowAll();
    std::vector<Ref<NodeMapNode>> opened;
    ForEachNode([&](CupNode& node) {
        const CupProgressNode& record = *progress->GetProgressById(node.Id());
        if (record.open && !record.seen) opened.push_back(&node);
    });
    progress->SetSeen();
    const Ref<NodeMapNode> next = opened.empty() ? from : opened.back();
    if (next) Reveal(from, opened, next);
}

void CupUI::ShowReturn() {
    GameInfo& last = GameInfo::Instance();
    // Cleared even if it is from another cup, whose match was only previewed.
    const int id = std::exchange(last.pratciseId, 0);
    CupNode* played = last.gameType == progress->cup.game ? Node(id) : nullptr;
    const bool isWon = played && std::exchange(last.careerAnim, false);
    const bool hasMoreStars = played && std::exchange(last.nodeUpdate, false);
    const bool isLevel = played && played->Definition().nodeType == CupNodeType::NormalMode;
    if (isLevel && (isWon || hasMoreStars)) starsBefore = last.oldStars, starsAfter = last.newStars;
    gauge->Setup(*progress, starsAfter - starsBefore, last.wasQualified);
    if (played && std::exchange(last.matchLost, false) && played->Definition().IsMatch()) lost = played;
    ShowNews(isWon || hasMoreStars ? played : nullptr);
    if (starsAfter > 0) played->ShowStars(starsBefore);
    returnedFrom = played;
}

/// Shows the bubble below the match, to keep its teams and score visible.
void CupUI::ShowDefeat(const CupNode& match) {
    constexpr Vec2 kBelow{-150, -80};
    defeat->GetRect()->SetPosition(match.MapPosition() + kBelow);
    bublinka->ShowBublinkaEvent(progress->DefeatText(*progress->GetMatch(match.Id())), *scrollMain->ContentObject());
}

/// The node to play next. If the player needs more stars to qualify, this is a completed level with stars left to win.
/// Once the cup is won, it is the team selection.
CupNode* CupUI::FindNext() const {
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

void CupUI::UpdateSelectedTeam() { ShowNews(static_cast<CupNode*>(Nodes().front().Get())); }

// ---- Counting stars ----

Routine CupUI::PlayRewardAnimation(NodeMapNode& node) {
    const Ref<CupNode> played(static_cast<CupNode*>(&node));
    const int from = std::exchange(starsBefore, 0), to = std::exchange(starsAfter, 0);
    if (to == 0) co_return;
    co_await played->StarsAnimation(from, to);
    co_await gauge->SliderAnimation();
}

/// Keeps the gauge on the screen: next to the info panel, until the map has scrolled to its place.
void CupUI::KeepGaugeInView() {
    const float passed = scrollMain->ContentObject()->GetRect()->Position().x;
    const float wished = gaugePlace.x + passed;
    const float edge = kitButton->GetInParents<SafeArea>()->GetObject().GetRect()->OffsetMin().x;
    const float shown = std::clamp(wished, gaugeShown.x + edge, gaugeShown.y + edge);
    gauge->GetObject().GetRect()->SetPosition({shown - passed, gaugePlace.y});
}

}  // namespace Corvane::KeldarFootball
