// The levels of the cups: training drills and mini-games that are rated with stars.

#include "game/modes/cups/CupProgress.h"
#include "game/training/host/LevelMode.h"
#include "game/training/host/PracticeResultUI.h"

namespace Corvane::KeldarFootball {

namespace {

class CupLevels final : public LevelMode {
public:
    explicit CupLevels(const Cup& cup) : cup(cup) {
        gameType = cup.gameType, scenePrefix = cup.name, teamIdSaveKey = cup.teamIdSaveKey;
    }

    const BaseCareerDefinition* FindLevel(int id) override {
        const CupDefinition* node = cup.FindNode(id);
        return node && node->nodeType == CupNodeType::NormalMode ? node : nullptr;
    }
    IGameModeProgress* Progress() override { return Store().Prepare() ? &Store() : nullptr; }

    bool SaveResult(LevelOutcome& outcome) override {
        if (!FindProgress(*outcome.level)) return false;
        const auto& level = static_cast<const CupDefinition&>(*outcome.level);
        outcome.progressBefore = FindProgress(level)->stars;
        return Store().CompleteProgress(level, outcome.reward, outcome.isWon);
    }

    void FillResultScreen(PracticeResultUI& window, const LevelOutcome& outcome) override {
        window.SetHeader("copa_results");
        if (!outcome.isLevelPaused || !outcome.level) return;
        window.ShowRequirements(static_cast<const CupDefinition&>(*outcome.level), Asset<Picture>("icons/star"), false);
    }

private:
    CupProgress& Store() const { return CupProgress::Get(cup); }
    const CupProgressNode* FindProgress(const BaseCareerDefinition& level) {
        return Progress() ? Store().GetProgressById(level.id) : nullptr;
    }

    const Cup& cup;
};

const Registration<LevelMode, Each<CupLevels, Cup>> kCupLevels;

}  // namespace

}  // namespace Corvane::KeldarFootball
