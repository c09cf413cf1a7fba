// The levels of the training map.

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/Leveling.h"
#include "game/modes/ProgressEvents.h"
#include "game/modes/TrainingNodes.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

namespace {

class TrainingLevels final : public LevelMode {
public:
    TrainingLevels() { gameType = GameType::Pratcise, teamIdSaveKey = Core::SelectedCareerTeamIDKey; }

    const BaseCareerDefinition* FindLevel(int id) override {
        const CareerDefinition* node = Database::Get<CareerDatabase>().GetLevelDataById(id);
        const bool isLevel = node && (node->type == CareerNodeType::Pratcise || node->type == CareerNodeType::Special);
        return isLevel ? node : nullptr;
    }
    IGameModeProgress* Progress() override { return Store().Prepare() ? &Store() : nullptr; }

    std::string HelpText(const BaseCareerDefinition& level, bool isSwipe) override {
        const PratciseDefinition* drill = Database::Get<PratciseDatabase>().GetPratciseById(level.pratciseId);
        return !drill ? std::string() : isSwipe ? drill->DescriptionLongSwipe() : drill->DescriptionLong();
    }
    bool IsAlwaysSunny() override { return Progress() && !Store().LastTrophyIsClaimed(); }
    bool CanOpenHelpAutomatically(const BaseCareerDefinition& level) override {
        return !std::ranges::count(kLevelsWithoutHelp, level.id);
    }

    bool SaveResult(LevelOutcome& outcome) override {
        const auto& node = static_cast<const CareerDefinition&>(*outcome.level);
        const int previousXp = Leveling::Instance().CurrentXp();
        if (!CompleteTrainingNode(node)) return false;
        UpdateKindAchievement(node.pratciseType);
        outcome.progressBefore = previousXp;
        outcome.progressAfter = Leveling::Instance().CurrentXp();
        return true;
    }

    bool CanAskForReview() override { return Progress() && Store().IsCompleted(kFirstReviewLevel); }

private:
    static constexpr int kLevelsWithoutHelp[] = {25, 26}, kFirstReviewLevel = 45;

    static CareerProgress& Store() { return CareerProgress::Instance(); }

    /// Awards the achievement for a level type once all levels of that type are completed.
    static void UpdateKindAchievement(BasicsPracticeType kind) {
        static constexpr std::pair<BasicsPracticeType, int> kAchievements[] = {
            {BasicsPracticeType::Movement, Core::AchievementBasicsAllMovementId},
            {BasicsPracticeType::Pass, Core::AchievementBasicsAllPassId},
            {BasicsPracticeType::Shoot, Core::AchievementBasicsAllShootId},
            {BasicsPracticeType::Kick, Core::AchievementBasicsAllKickId},
            {BasicsPracticeType::Defend, Core::AchievementBasicsAllDefendId},
            {BasicsPracticeType::Trick, Core::AchievementBasicsAllTrickId},
            {BasicsPracticeType::Special, Core::AchievementBasicsAllSpecialId}};
        const auto isCompleted = [](const CareerDefinition* node) {
            const CareerProgressNode* savedNode = Store().GetProgressById(node->id);
            return !savedNode || savedNode->completed;
        };
        const auto found = std::ranges::find(kAchievements, kind, &std::pair<BasicsPracticeType, int>::first);
        if (found == std::end(kAchievements)) return;
        if (std::ranges::all_of(Database::Get<CareerDatabase>().AllPratcisesOfTypeComplete(kind), isCompleted)) {
            ProgressEvents::UpdateAchiev(found->second);
        }
    }
};

const Registration<LevelMode, TrainingLevels> kTrainingLevels;

}  // namespace

}  // namespace Corvane::KeldarFootball
