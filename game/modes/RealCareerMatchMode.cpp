#include "game/modes/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

/// A match of the club career. It may end in a draw.
class RealCareerMatchMode final : public MatchMode {
public:
    RealCareerMatchMode() { type = GameType::RealCareer; }
    void Report(const MatchReport& report, MatchBreak& end) override { RealCareer::Report(report, end); }
};

const Joins<MatchMode, RealCareerMatchMode> kCareer;

}  // namespace

}  // namespace Corvane::KeldarFootball
