// The levels of the cups: drills of the training, judged by stars.

#include "game/modes/cups/CupProgress.h"
#include "game/training/host/LevelMode.h"
#include "game/training/host/PracticeResultUI.h"

namespace Corvane::KeldarFootball {

namespace {

template <GameType game>
class CupLevels final : public LevelMode {
public:
    CupLevels() {
        const Cup& cup = Cup::Of(game);
        type = game, name = cup.name, team = cup.team;
    }

    const BaseCareerDefinition* Find(int id) override {
        const CupDefinition* node = Cup::Of(game).Node(id);
        return node && node->nodeType == CupNodeType::NormalMode ? node : nullptr;
    }
    IGameModeProgress* Progress() override { return Store().Prepare() ? &Store() : nullptr; }

    bool IsCompleted(const BaseCareerDefinition& level) override { return Known(level) && Known(level)->completed; }

    bool Complete(LevelOutcome& outcome) override {
        if (!Known(*outcome.level)) return false;
        const auto& level = static_cast<const CupDefinition&>(*outcome.level);
        outcome.from = Known(level)->stars;
        return Store().CompleteProgress(level, outcome.reward, outcome.isWon);
    }

    void FillResult(PracticeResultUI& window, const LevelOutcome& outcome) override {
        window.SetHeader("copa_results");
        if (!outcome.isPause || !outcome.level) return;
        window.ShowRequirements(static_cast<const CupDefinition&>(*outcome.level), Asset<Picture>("icons/star"), false);
    }

private:
    static CupProgress& Store() { return CupProgress::Of(game); }
    const CupProgressNode* Known(const BaseCareerDefinition& level) {
        return Progress() ? Store().GetProgressById(level.id) : nullptr;
    }
};

const Joins<LevelMode, CupLevels<GameType::Copa>> kCopaLevels;
const Joins<LevelMode, CupLevels<GameType::Euro>> kEuroLevels;
const Joins<LevelMode, CupLevels<GameType::LoC>> kLoCLevels;
const Joins<LevelMode, CupLevels<GameType::Qatar>> kQatarLevels;

}  // namespace

}  // namespace Corvane::KeldarFootball
