#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

/// The rules of matches in the league career, which may end in a draw.
class RealCareerMatchMode final : public MatchMode {
public:
    RealCareerMatchMode() { gameType = GameType::RealCareer; }
    /// Shows the trophy before the last match of the season if the player is in the highest league.
    bool PrepareMatch(MatchConfig& config) override {
        const SeasonScheduleGame* next = RealCareer::Load() ? RealCareerSchedule::Instance().NextGame() : nullptr;
        const bool isLast = next && next == &RealCareerSchedule::Instance().AllMyGames().back();
        if (isLast && RealCareerProgress::Instance().MyLeagueId() == 1) config.trophyTemplate = TrophyTemplate();
        return true;
    }
    void RecordResult(const MatchReport& report, PeriodSummary& summary) override {
        RealCareer::RecordResult(report, summary);
    }
    bool IsSuccess(MatchOutcome outcome) const override { return outcome != MatchOutcome::Lost; }
    int PlayerLeagueId() const override { return RealCareer::Load() ? RealCareerProgress::Instance().MyLeagueId() : 0; }
};

const Registration<MatchMode, RealCareerMatchMode> kRealCareerMatchMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
