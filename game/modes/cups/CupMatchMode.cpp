// The match rules of the cups.

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/foundation/app/GameInfo.h"
#include "game/modes/cups/CupProgress.h"

namespace Corvane::KeldarFootball {

namespace {

class CupMatchMode final : public MatchMode {
public:
    explicit CupMatchMode(const Cup& cup) : cup(cup) {
        gameType = cup.gameType, goalsAchievementId = cup.achievements.goals;
    }

    bool IsUnlocked() override { return Progress().LoadProgress() && Progress().IsQualified(); }

    bool PrepareMatch(MatchConfig& config) override {
        const CupMatchProgressNode* match = Match();
        const CupDefinition* node = match ? cup.FindNode(match->levelId) : nullptr;
        const PratciseMatchDefinition* rules =
            node ? Database::Get<PratciseDatabase>().GetPratciseMatchById(node->matchId) : nullptr;
        if (!rules) return false;
        if (rules->gameTimeMult > 0) config.lengthSetting = rules->gameTimeMult;
        if (config.stadiumId == 0) config.stadiumId = node->stadiumId;
        if (Progress().IsSecondLeg(*match)) {  // the opponent now plays at home
            const CupMatchProgressNode& first = Progress().FirstLeg(*match);
            config.firstLegScore = Score{first.theirScore, first.myScore};
        }
        if (Progress().IsFinal(*match)) config.trophyTemplate = TrophyTemplate();
        return true;
    }

    TieBreak DecideTieBreak(const MatchScore& score) override {
        const CupMatchProgressNode* match = Match();
        const bool isFirstLeg = match && cup.HasTwoLegs() && !Progress().IsSecondLeg(*match);
        if (!match || match->stage != CupMatchStage::PlayOff || !score.Aggregate().IsTied()) return TieBreak::None;
        if (Progress().IsFinal(*match)) return NextTieBreak(score);
        if (isFirstLeg) return TieBreak::None;
        return cup.hasExtraTime ? NextTieBreak(score) : TieBreak::Penalties;
    }

    void RecordResult(const MatchReport& report, PeriodSummary& summary) override {
        const Score result = report.FinalScore();
        CupMatchResult matchResult{.playerGoals = report.PlayerGoals(result),
                                   .opponentGoals = report.OpponentGoals(result),
                                   .lengthSetting = report.lengthSetting};
        if (report.shootoutScore && !report.shootoutScore->IsTied()) {
            matchResult.wonShootout =
                report.PlayerGoals(*report.shootoutScore) > report.OpponentGoals(*report.shootoutScore);
        }
        if (!Progress().Prepare() || !Progress().RecordMatchResult(report.mapNodeId, matchResult)) return;
        summary.nextStepText = Progress().NextStepText(*Progress().GetMatch(report.mapNodeId));
    }

private:
    CupProgress& Progress() const { return CupProgress::Get(cup); }
    /// The current match, or nullptr.
    const CupMatchProgressNode* Match() const {
        return Progress().Prepare() ? Progress().GetMatch(GameInfo::Instance().pratciseId) : nullptr;
    }

    const Cup& cup;
};

const Registration<MatchMode, Each<CupMatchMode, Cup>> kCupMatchModes;

}  // namespace

}  // namespace Corvane::KeldarFootball
