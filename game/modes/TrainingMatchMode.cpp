// The matches of the training map, which start at a given minute and score.

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/modes/MatchMode.h"
#include "game/modes/ProgressEvents.h"
#include "game/modes/TrainingNodes.h"

namespace Corvane::KeldarFootball {

namespace {

class TrainingMatchMode final : public MatchMode {
public:
    TrainingMatchMode() { gameType = GameType::Pratcise; }

    bool PrepareMatch(MatchConfig& config) override {
        const CareerDefinition* node = FindNode(GameInfo::Instance().pratciseId);
        const auto& drills = Database::Get<PratciseDatabase>();
        const PratciseDefinition* drill = node ? drills.GetPratciseById(node->pratciseId) : nullptr;
        const PratciseMatchDefinition* match = drill ? drills.GetPratciseMatchById(drill->matchId) : nullptr;
        if (!match) return false;
        config.lengthSetting = std::max(match->gameTimeMult, 1);
        config.startMinute = match->startTime;
        config.startScore = {match->homeScore, match->awayScore};
        config.isPractice = true;
        config.introText = StoredSettings::Swipe() ? drill->DescriptionLongSwipe() : drill->DescriptionLong();
        if (config.stadiumId == 0) config.stadiumId = std::max(node->stadiumId, 1);
        return true;
    }
    TieBreak DecideTieBreak(const MatchScore& score) override {
        return score.goals.IsTied() ? NextTieBreak(score) : TieBreak::None;
    }

    void RecordResult(const MatchReport& report, PeriodSummary&) override {
        const CareerDefinition* node = FindNode(report.mapNodeId);
        const Score result = report.FinalScore();
        if (!node || report.PlayerGoals(result) <= report.OpponentGoals(result) || !CompleteTrainingNode(*node)) return;
        ProgressEvents::UpdateAchiev(Core::AchievementBasicsAllKickId);
    }

private:
    static const CareerDefinition* FindNode(int id) { return Database::Get<CareerDatabase>().GetLevelDataById(id); }
};

const Registration<MatchMode, TrainingMatchMode> kTrainingMatchMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
