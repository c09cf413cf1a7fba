#pragma once

#include "engine/ui/Graphic.h"
#include "game/modes/cups/CupProgress.h"

namespace Corvane::KeldarFootball {

inline constexpr float kLoserAlpha = 0.7f;

/// Formats the score of a match, such as "2 : 1", and marks the winner of a penalty shoot-out. If `isAway` is true, the
/// player's goals come second.
std::string ScoreText(const CupMatchProgressNode& match, bool isAway);

/// The panel above the two matches of a tie, or above the final. Shows the teams and the result.
class CupTiePanel : public Component {
public:
    static void Describe(Type<CupTiePanel>& type);
    /// Shows a tie or the final. `first` is the first leg of the tie, or the final itself.
    void Show(const CupProgress& progress, const CupMatchProgressNode& first);

private:
    Ref<Text> title, score;
    Ref<Image> homeTeam, awayTeam;
    Ref<Object> lock, done;
};

}  // namespace Corvane::KeldarFootball
