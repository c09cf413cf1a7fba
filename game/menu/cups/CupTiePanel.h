#pragma once

#include "engine/ui/Graphic.h"
#include "game/modes/cups/CupProgress.h"

namespace Corvane::KeldarFootball {

inline constexpr float kLoserAlpha = 0.5f;

/// The score of a match. The winner of a shoot-out is marked. `firstLeg`: the goals to add from the first leg, the
/// player's as `home`. `isAway`: the player's goals come second.
std::string ScoreText(const CupMatchProgressNode& match, Goals firstLeg, bool isAway);

/// The panel above the two legs of a tie, or above the final. Shows the teams and the result.
class CupTiePanel : public Component {
public:
    static void Describe(Type<CupTiePanel>& type);
    /// `first`: the first leg, or the final.
    void Show(const CupProgress& progress, const CupMatchProgressNode& first);

private:
    Ref<Text> title, score;
    Ref<Image> homeTeam, awayTeam;
    Ref<Object> lock, done;
};

}  // namespace Corvane::KeldarFootball
