#include "game/menu/challenges/DailyChallengeNode.h"

#include "game/menu/challenges/Division.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DailyChallengeNode> kDailyChallengeNode;
const ComponentRegistration<DailyChallengeSpecialNode> kDailyChallengeSpecialNode;
}  // namespace

void DailyChallengeNode::Describe(Type<DailyChallengeNode>& type) {
    type.Base<DailyChallengeBaseNode>();
    type.Field("points", &DailyChallengeNode::numPoints);
    type.Fields<&DailyChallengeNode::starsParent, &DailyChallengeNode::stars, &DailyChallengeNode::done,
                &DailyChallengeNode::repeatable>();
}

void DailyChallengeNode::Setup(const DailyChallengeProgress& progress, int index, bool isStillLocked) {
    const DailyChallengeCycleItem& item = progress.Items()[size_t(index)];
    const auto& level = *Database::Get<DailyChallengeDatabase>().GetLevelDataById(item.levelId);
    const bool isOpen = item.open && !isStillLocked, isWon = isOpen && item.completed;
    const int starCount = isWon ? progress.StarsOf(item) : 0;
    const bool hasAllStars = starCount >= level.NumRanks();
    SetId(item.levelId);
    SetName(level.LocalizedTitle());
    SetState(isWon ? NodeState::Complete : isOpen ? NodeState::Open : NodeState::Locked);
    numPoints->SetContent(isWon ? std::to_string(item.maxScore) : "");
    starsParent->SetActive(isWon);
    for (int i = 0; i < int(stars.size()); ++i) stars[size_t(i)]->SetActive(i < starCount);
    done->SetActive(isWon && hasAllStars);
    repeatable->GetObject().SetActive(isWon && !hasAllStars);
}

void DailyChallengeNode::RepeatAnimation() {
    if (!repeatable->GetObject().IsActive()) return;
    repeatable->RotationLerp(1);
    repeatable->SetScale(2);
}

void DailyChallengeSpecialNode::Describe(Type<DailyChallengeSpecialNode>& type) {
    type.Base<DailyChallengeBaseNode>();
    type.Fields<&DailyChallengeSpecialNode::done>();
}

/// Shows the trophy of the player's division. The node is locked until the player has won the trophy.
void DailyChallengeSpecialNode::Setup(const DailyChallengeProgress& progress, int /*index*/, bool isStillLocked) {
    const TrophyDefinition& trophy = *progress.Trophy();
    const bool isClaimed = progress.TrophyIsClaimed(), isWon = progress.HasWonTrophy() && !isStillLocked;
    SetId(trophy.careerId);
    SetName(DivisionName(progress.Division()));
    SetTrophy(trophy);
    SetState(isClaimed ? NodeState::Complete : isWon ? NodeState::Open : NodeState::Locked);
    done->SetActive(isClaimed);
}

}  // namespace Corvane::KeldarFootball
