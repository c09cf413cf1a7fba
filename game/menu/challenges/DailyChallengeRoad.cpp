#include "game/menu/challenges/DailyChallengeRoad.h"

#include "game/foundation/sound/Audio.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DailyChallengeRoad> kDailyChallengeRoad;
constexpr float kGrowTime = 1;
constexpr Vec2 kReminderInterval{5, 8};  // shortest and longest interval, in seconds
}  // namespace

void DailyChallengeRoad::Describe(Type<DailyChallengeRoad>& type) {
    type.Fields<&DailyChallengeRoad::nodes, &DailyChallengeRoad::lines, &DailyChallengeRoad::selectionRing>();
}

void DailyChallengeRoad::Setup(const DailyChallengeProgress& newProgress, int wonLevelId) {
    progress = &newProgress;
    const DailyChallengeCycleItem* won = newProgress.GetProgressById(wonLevelId);
    unlockingIndex = won ? newProgress.IndexOf(*won) + 1 : 0;
    isUnlocking = false;
    lineProgress = 0;
    timeUntilReminder = GetWorld().visualRandom.Range(kReminderInterval.x, kReminderInterval.y);
    Refresh();
}

void DailyChallengeRoad::Refresh() {
    for (int i = 0; i < int(nodes.size()); ++i) nodes[size_t(i)]->Setup(*progress, i, i == unlockingIndex && i > 0);
    for (int i = 0; i < int(lines.size()); ++i) {
        lines[size_t(i)]->completedShare = i + 1 == unlockingIndex                  ? lineProgress
                                           : progress->Items()[size_t(i)].completed ? 1.0f
                                                                                    : 0.0f;
    }
}

int DailyChallengeRoad::PendingPoints() const {
    if (unlockingIndex == 0) return 0;
    return int(float(progress->Items()[size_t(unlockingIndex) - 1].maxScore) * (1 - lineProgress));
}

DailyChallengeBaseNode* DailyChallengeRoad::FindNode(int id) const {
    const auto found = std::ranges::find_if(nodes, [id](const auto& node) { return node->Id() == id; });
    return found == nodes.end() ? nullptr : found->Get();
}

// ---- Updates ----

void DailyChallengeRoad::Update() {
    if (!progress) return;
    LayOutLines();
    PulseRing();
    GrowLine(DeltaTime());
    UpdateReminder(DeltaTime());
}

/// Recalculates the curved lines between the nodes if the width of the map has changed.
void DailyChallengeRoad::LayOutLines() {
    const float width = GetObject().GetRect()->Size().x;
    if (width == std::exchange(lineWidth, width)) return;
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

void DailyChallengeRoad::GrowLine(float dt) {
    if (!isUnlocking) return;
    lineProgress = std::min(lineProgress + dt / kGrowTime, 1.0f);
    if (lineProgress == 1) {
        unlockingIndex = 0;
        isUnlocking = false;
        AudioManager::Play(SoundType::CareerOpenNode);
    }
    Refresh();
}

void DailyChallengeRoad::PulseRing() const {
    selectionRing->SetActive(selected);
    if (!selected) return;
    constexpr float kGrowth = 0.04f, kSpeed = 4;
    const float scale = 1 + kGrowth * (0.5f + 0.5f * float(std::sin(kSpeed * GetWorld().clock.RealTime())));
    selectionRing->GetRect()->SetPosition(selected->MapPosition());
    selectionRing->SetLocalScale({scale, scale, 1});
}

void DailyChallengeRoad::UpdateReminder(float dt) {
    if ((timeUntilReminder -= dt) > 0) return;
    timeUntilReminder = GetWorld().visualRandom.Range(kReminderInterval.x, kReminderInterval.y);
    for (const Ref<DailyChallengeBaseNode>& node : nodes) node->RepeatAnimation();
}

}  // namespace Corvane::KeldarFootball
