#pragma once

#include "tools/sounds/Synth.h"

/// Every sound of the game, one function each. Notes of the menu's sounds belong to C major, as its tune does.
namespace Corvane::SoundMaker {

// On the pitch.
struct Boot {
    double weight, thump, leather;  // how long the ball gives way, its tone in Hz, how hard the leather snaps
};
Samples Kick(const Boot& boot);
Samples GoalCheer(uint32_t seed, double pitch);
Samples WhistleShort();
Samples WhistleShortLong();
Samples Crowd(uint32_t seed);
Samples Roar(uint32_t seed);
Samples SongOfStands(int number);  // from 1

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
