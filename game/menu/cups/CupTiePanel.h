#pragma once

#include "engine/ui/Graphic.h"
#include "game/modes/cups/CupProgress.h"

namespace Corvane::KeldarFootball {

inline constexpr float kLoserAlpha = 0.5f;

/// The score of a match. The winner of a penalty shoot-out is marked. `firstLeg`: goals from the first leg to add, with
/// the player's goals in `home`. `isAway`: puts the player's goals second.
std::string ScoreText(const CupMatchProgressNode& match, Goals firstLeg, bool isAway);

/// The panel above the two legs of a tie, or above the final. Shows the teams and the result.
class CupTiePanel : public Component {
public:
    static void Describe(Type<CupTiePanel>& type);
    /// `first`: the first leg of the tie, or the final.
    void Show(const CupProgress& progress, const CupMatchProgressNode& first);

private:
    Ref<Text> title, score;
    Ref<Image> homeTeam, awayTeam;
    Ref<Object> lock, done;
};

}  // namespace Corvane::KeldarFootball
