#include "game/menu/challenges/DailyChallengeMap.h"

#include "game/foundation/sound/Audio.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DailyChallengeMap> kDailyChallengeMap;
constexpr float kGrowTime = 1;
constexpr Vec2 kReminderInterval{5, 8};  // shortest and longest interval, in seconds
}  // namespace

void DailyChallengeMap::Describe(Type<DailyChallengeMap>& type) {
    type.Fields<&DailyChallengeMap::nodes, &DailyChallengeMap::lines, &DailyChallengeMap::selectionRing>();
}

void DailyChallengeMap::Setup(const DailyChallengeProgress& newProgress, int wonNodeId) {
    progress = &newProgress;
    const DailyChallengeCycleItem* won = newProgress.GetProgressById(wonNodeId);
    nodeToUnlockIndex = won ? newProgress.IndexOf(*won) + 1 : 0;
    isUnlocking = false;
    lineProgress = 0;
    timeUntilMissingStarsReminder = GetWorld().visualRandom.Range(kReminderInterval.x, kReminderInterval.y);
    Refresh();
}

void DailyChallengeMap::Refresh() {
    for (int i = 0; i < int(nodes.size()); ++i) nodes[size_t(i)]->Setup(*progress, i, i == nodeToUnlockIndex && i > 0);
    for (int i = 0; i < int(lines.size()); ++i) {
        lines[size_t(i)]->completedFraction = i + 1 == nodeToUnlockIndex               ? lineProgress
                                              : progress->Items()[size_t(i)].completed ? 1.0f
                                                                                       : 0.0f;
    }
}

int DailyChallengeMap::PointsNotYetShown() const {
    if (nodeToUnlockIndex == 0) return 0;
    return int(float(progress->Items()[size_t(nodeToUnlockIndex) - 1].maxScore) * (1 - lineProgress));
}

DailyChallengeBaseNode* DailyChallengeMap::FindNode(int id) const {
    const auto found = std::ranges::find_if(nodes, [id](const auto& node) { return node->Id() == id; });
    return found == nodes.end() ? nullptr : found->Get();
}

// ---- Updates ----

void DailyChallengeMap::Update() {
    if (!progress) return;
    LayOutLines();
    PulseSelectionRing();
    GrowLine(DeltaTime());
    UpdateMissingStarsReminder(DeltaTime());
}

/// Recalculates the curved lines between the nodes if the width of the map has changed.
void DailyChallengeMap::LayOutLines() {
    const float width = GetObject().GetLayoutRect()->Size().x;
    if (width == std::exchange(lastLayoutWidth, width)) return;
    for (size_t i = 0; i < lines.size(); ++i) {
        constexpr int kSegments = 12;
        const Vec2 from = nodes[i]->MapPosition(), distance = nodes[i + 1]->MapPosition() - from;
        std::vector<Vec2> points;
        for (int segment = 0; segment <= kSegments; ++segment) {
            const float fraction = float(segment) / kSegments;
            points.push_back(from + distance * Vec2(fraction, SmoothStep(fraction)));
        }
        lines[i]->SetPath(std::move(points));
    }
}

void DailyChallengeMap::GrowLine(float dt) {
    if (!isUnlocking) return;
    lineProgress = std::min(lineProgress + dt / kGrowTime, 1.0f);
    if (lineProgress == 1) {
        nodeToUnlockIndex = 0;
        isUnlocking = false;
        AudioManager::Play(SoundType::CareerOpenNode);
    }
    Refresh();
}

void DailyChallengeMap::PulseSelectionRing() const {
    selectionRing->SetActive(selectedNode);
    if (!selectedNode) return;
    constexpr float kGrowth = 0.04f, kSpeed = 4;
    const float scale = 1 + kGrowth * (0.5f + 0.5f * float(std::sin(kSpeed * GetWorld().clock.RealTime())));
    selectionRing->GetLayoutRect()->SetPosition(selectedNode->MapPosition());
    selectionRing->SetLocalScale({scale, scale, 1});
}

void DailyChallengeMap::UpdateMissingStarsReminder(float dt) {
    if ((timeUntilMissingStarsReminder -= dt) > 0) return;
    timeUntilMissingStarsReminder = GetWorld().visualRandom.Range(kReminderInterval.x, kReminderInterval.y);
    for (const Ref<DailyChallengeBaseNode>& node : nodes) node->RepeatAnimation();
}

}  // namespace Corvane::KeldarFootball
