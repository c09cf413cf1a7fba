#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// How a match is played, as the player chooses it.
struct MatchSettings {
    int location = 2;  ///< 1 or 2
    int weather = 0;   ///< 0: any
    int length = 0;    ///< of five, from 2 to 10 minutes
    SpecialMode mode = SpecialMode::None;
};

/// The panel where he does. Arrows step through each of them, round and round.
class QuickMatchCustomization : public Component {
public:
    static void Describe(Type<QuickMatchCustomization>& type);

    /// `lengthIsFree`: its arrows show.
    void Set(const MatchSettings& next, bool lengthIsFree);
    const MatchSettings& Settings() const { return settings; }
    /// Location 0, weather 1, length 2.
    void ArrowClicked(int what, bool right);
    /// Writes them into what is to be played.
    void SetGameCustomization() const;
    void UpdateStates();

private:
    MatchSettings settings;
    Ref<Text> locationText, weatherText, matchLengthText, gameModeText, gameModeDescText;
    Ref<Object> matchLengthArrowLeft, matchLengthArrowRight;
};

}  // namespace Corvane::KeldarFootball
