#pragma once

#include "engine/ui/Graphic.h"
#include "game/modes/cups/CupProgress.h"

namespace Corvane::KeldarFootball {

inline constexpr float kLoserAlpha = 0.5f;  ///< opacity of the loser's flag

/// The score of a match, with a mark for the winner of a shoot-out. `before`: goals of the player and the opponent in
/// the first leg, if included. `isAway`: the player's goals come last.
std::string ScoreText(const CupMatchProgressNode& match, Goals before, bool isAway);

/// The panel above the legs of a tie, or above the final, with the teams and the result.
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
