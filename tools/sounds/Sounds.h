#pragma once

#include "tools/sounds/Synth.h"

/// One function for each sound of the game. The menu sounds are in C major, like the menu's tune.
namespace Corvane::SoundMaker {

// On the pitch.
struct Boot {
    double weight, thump, leather;  // contact time with the ball, pitch in Hz, loudness of the leather's snap
};
Samples Kick(const Boot& boot);
Samples GoalCheer(uint32_t seed, double pitch);
Samples WhistleShort();
Samples WhistleShortLong();
Samples Crowd(uint32_t seed);
Samples Roar(uint32_t seed);
Samples SongOfStands(int number);  // number: from 1

// In menus.
Samples Tune();
Samples OpenTopLeftMenu();
Samples CloseTopLeftMenu();
Samples BackButton();
Samples ButtonClick();
Samples PlayClick();
Samples TrophyRoom();
Samples TrophyComplete();
Samples CareerOpenNode();
Samples CupFinished();
Samples AchievementClaim();

// Rewards and results.
Samples RewardStart();
Samples RewardStart2();
Samples RewardStart3();
Samples RewardTap();
Samples RewardEnd();
Samples LevelUpArrows();
Samples LevelUpShield();
Samples CareerXpProgress();
Samples PratciseCheckpoint();
Samples PratciseCheckpointFail();
Samples PratciseSuccess();

}  // namespace Corvane::SoundMaker
