#pragma once

#include "game/menu/pieces/CareerModeInfoWindow.h"
#include "game/modes/challenges/DailyChallengeProgress.h"

namespace Corvane::KeldarFootball {

/// A panel that describes the selected level or trophy. Replaces the leaderboard while something is selected.
class DailyChallengeInfo : public CareerModeInfoWindow {
public:
    static void Describe(Type<DailyChallengeInfo>& type);
    void Setup(const DailyChallengeProgress& progress, const DailyChallengeCycleItem& item);
    void SetupSpecial(const DailyChallengeProgress& progress);

private:
    Ref<Object> normalMode, specialMode;  ///< shown for a level and for the trophy, respectively
    Ref<Object> coinsObj;                 ///< shown if the player hasn't won the level yet
    Ref<Text> coinsText;
    Ref<Image> specialImage;
    Ref<Text> specialDesc;
    Ref<Object> glowik;  ///< glow behind a trophy that the player has won
    Ref<Object> lockImg;
};

}  // namespace Corvane::KeldarFootball
