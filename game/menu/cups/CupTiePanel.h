#pragma once

#include "engine/ui/Graphic.h"
#include "game/modes/cups/CupProgress.h"

namespace Corvane::KeldarFootball {

inline constexpr float kLoserAlpha = 0.5f;  ///< of the flag of whoever has lost a tie

/// The score of a match. Whoever has won its shoot-out is marked. `before`: the player's goals in the first leg and his
/// opponent's, if they count, too. `isAway`: the player's goals stand last.
std::string ScoreText(const CupMatchProgressNode& match, Goals before, bool isAway);

/// Stands above the legs of a tie, and above the final: who plays, and what it has come to.
class CupTiePanel : public Component {
public:
    static void Describe(Type<CupTiePanel>& type);
    /// `first` is its first leg, or the final.
    void Show(const CupProgress& progress, const CupMatchProgressNode& first);

private:
    Ref<Text> title, score;
    Ref<Image> homeTeam, awayTeam;
    Ref<Object> lock, done;
};

}  // namespace Corvane::KeldarFootball
