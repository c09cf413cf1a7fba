#pragma once

#include "engine/ui/Graphic.h"
#include "game/catalogue/modes/DailyChallengeDatabase.h"
#include "game/modes/challenges/ChallengeLadder.h"

namespace Corvane::KeldarFootball {

/// A row of the leaderboard, which ranks the participants of the daily challenges by points.
class LeaderboardPlayer : public Component {
public:
    static void Describe(Type<LeaderboardPlayer>& type);
    void UpdateInfo(int position, const DailyChallengeProgressLadderItem& player);
    /// Formats a number of points, such as "9999" or "10.0k".
    static std::string PointsText(int points);

private:
    Ref<Text> rank, playerName, points;
    Ref<Panel> bg;
    std::string look, playerLook;  ///< panel styles for other rows, and for the player's own row
};

/// Shows the special match that is unlocked by a division's trophy.
class DailyChallengeModeInfo : public Component {
public:
    static void Describe(Type<DailyChallengeModeInfo>& type);
    void Setup(const DailyChallengeSpecialDefinition& mode) const;

private:
    Ref<Image> icon;
    Ref<Text> modeName;
};

/// The leaderboard of the daily challenges. Shows the player's division and all participants, ranked by points.
class DailyChallengeLadder : public Component {
public:
    static void Describe(Type<DailyChallengeLadder>& type);
    /// Shows the leaderboard without the player's last `pointsNotYetShown` points, which are then added with an
    /// animation.
    void Setup(const DailyChallengeProgressLadder& ladder, int pointsNotYetShown = 0) const;

private:
    void UpdateSpecialModesInfo() const;

    Ref<Text> divisionName;
    Ref<Image> divisionEmblem;
    std::vector<Ref<LeaderboardPlayer>> players;
    std::vector<Ref<DailyChallengeModeInfo>> specialModeInfos;  ///< one per division
};

}  // namespace Corvane::KeldarFootball
