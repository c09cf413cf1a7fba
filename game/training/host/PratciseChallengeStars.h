#pragma once

#include "engine/ui/Graphic.h"
#include "game/catalogue/modes/Levels.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// An icon that draws attention at the start of a level. It pulses twice at a large size, then flies to its final
/// position.
class PratciseChallengeIcon : public Component {
public:
    static void Describe(Type<PratciseChallengeIcon>& type);
    void IconAnimation();
    void Update() override;

private:
    void ApplyAnimation();
    Ref<Object> icon, start, end;
    float speed = 2;  ///< the animation takes 4.5 seconds at speed 1
    float timer = 0;
    bool isPlaying = false;
};

/// Shows how many stars the player would get if the level ended now, and whether the challenge is ranked by time, score
/// or attempts. Shows trophies instead of stars in modes that award points.
class PratciseChallengeStars : public Component {
public:
    static void Describe(Type<PratciseChallengeStars>& type);

    void Setup(bool awardsPoints, LevelChallengeType rankedBy);
    /// Starts the icon's animation. Call once the level is visible.
    void IconAnimation() const { entrance->IconAnimation(); }
    void UpdateIcons(int stars) const;

private:
    std::vector<Ref<Image>> places, icons;  ///< one per rank
    Asset<Picture> trophy, star;
    Ref<Image> type;
    Asset<Picture> attempts, score, time;
    Ref<PratciseChallengeIcon> entrance;
};

}  // namespace Corvane::KeldarFootball
