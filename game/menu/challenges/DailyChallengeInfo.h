#pragma once

#include "game/menu/pieces/CareerModeInfoWindow.h"
#include "game/modes/challenges/DailyChallengeProgress.h"

namespace Corvane::KeldarFootball {

/// Takes the ladder's place while a node is selected, and tells of it.
class DailyChallengeInfo : public CareerModeInfoWindow {
public:
    static void Describe(Type<DailyChallengeInfo>& type);
    void Setup(const DailyChallengeProgress& progress, const DailyChallengeCycleItem& item);
    void SetupSpecial(const DailyChallengeProgress& progress);

private:
    Ref<Object> normalMode, specialMode;  ///< of a level, of the trophy
    Ref<Object> coinsObj;                 ///< shown until the level is won
    Ref<Text> coinsText;
    Ref<Image> specialImage;
    Ref<Text> specialDesc;
    Ref<Object> glowik;  ///< light behind a trophy that is won
    Ref<Object> lockImg;
};

}  // namespace Corvane::KeldarFootball
