// The mini-games of the daily challenges. Today's levels earn ladder points and coins.

#include "game/modes/CareerProgress.h"
#include "game/modes/challenges/DailyChallengeProgress.h"
#include "game/training/host/LevelMode.h"
#include "game/training/host/PracticeResultUI.h"

namespace Corvane::KeldarFootball {

namespace {

class ChallengeLevels final : public LevelMode {
public:
    ChallengeLevels() {
        gameType = GameType::DailyChallenge, scenePrefix = "challenge", teamIdSaveKey = Core::SelectedCareerTeamIDKey;
        hasPointRewards = true;
    }

    const BaseCareerDefinition* FindLevel(int id) override {
        return Database::Get<DailyChallengeDatabase>().GetLevelDataById(id);
    }
    /// The progress of the training mode, so that daily challenges use the kit chosen there.
    IGameModeProgress* Progress() override {
        CareerProgress& training = CareerProgress::Instance();
        return training.Prepare() ? &training : nullptr;
    }

    bool HasDoubleRewards() override { return Store().Prepare() && Store().HasDoubleRewards(); }

    bool SaveResult(LevelOutcome& outcome) override {
        if (!Store().Prepare()) return false;
        const auto& level = static_cast<const DailyChallengeDefinition&>(*outcome.level);
        return Store().RecordLevelResult(level, outcome.reward, outcome.isWon, outcome.progressBefore);
    }

    void FillResultScreen(PracticeResultUI& window, const LevelOutcome& outcome) override {
        window.SetHeader("challenge_results");
        if (!outcome.level) return;
        if (outcome.isLevelPaused) {
            window.ShowRequirements(static_cast<const DailyChallengeDefinition&>(*outcome.level), {},
                                    outcome.hasDoubleRewards);
        }
        const DailyChallengeCycleItem* item = FindProgress(*outcome.level);
        const bool isFirstWin = outcome.isWon && outcome.progressBefore == 0;
        if (!item || !(outcome.isLevelPaused || outcome.isWon) || (item->completed && !isFirstWin)) return;
        window.SetCoins(Store().CoinsFor(*item), item->completed);
    }

private:
    static DailyChallengeProgress& Store() { return DailyChallengeProgress::Instance(); }
    static const DailyChallengeCycleItem* FindProgress(const BaseCareerDefinition& level) {
        return Store().Prepare() ? Store().GetProgressById(level.id) : nullptr;
    }
};

const Registration<LevelMode, ChallengeLevels> kChallengeLevels;

}  // namespace

}  // namespace Corvane::KeldarFootball
