#pragma once

#include "engine/ui/Graphic.h"
#include "game/catalogue/modes/Levels.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A picture that makes an entrance: it beats twice where everybody sees it, and flies to its place.
class PratciseChallengeIcon : public Component {
public:
    static void Describe(Type<PratciseChallengeIcon>& type);
    void IconAnimation();
    void Update() override;

private:
    void Place();
    Ref<Object> icon, start, end;
    float speed = 2;  ///< the whole takes 4.5 seconds at speed 1
    float timer = 0;
    bool isPlaying = false;
};

/// The stars that a challenge is worth at the moment, and what it judges. Where they bring points they are trophies.
class PratciseChallengeStars : public Component {
public:
    static void Describe(Type<PratciseChallengeStars>& type);

    void Setup(bool bringsPoints, LevelChallengeType judged);
    /// Once he can see the level.
    void IconAnimation() const { entrance->IconAnimation(); }
    void UpdateIcons(int stars) const;

private:
    std::vector<Ref<Image>> places, icons;  ///< one for each rank
    Asset<Picture> trophy, star;
    Ref<Image> type;
    Asset<Picture> attempts, score, time;
    Ref<PratciseChallengeIcon> entrance;
};

}  // namespace Corvane::KeldarFootball
