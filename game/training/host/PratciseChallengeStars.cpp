#include "game/training/host/PratciseChallengeStars.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<PratciseChallengeIcon> kPratciseChallengeIcon;
const ComponentRegistration<PratciseChallengeStars> kPratciseChallengeStars;

// Keyframe times of the icon's animation, in seconds: it waits, pulses twice, waits again, and flies to its final
// position.
constexpr float kStartTime = -1, kPulseEnd = 2, kFlightStart = 2.5f, kEndTime = 3.5f;
constexpr float kInitialScale = 3;  // scale before the flight; pulses reach 4

}  // namespace

// ---- Icon animation ----

void PratciseChallengeIcon::Describe(Type<PratciseChallengeIcon>& type) {
    type.Fields<&PratciseChallengeIcon::icon, &PratciseChallengeIcon::start, &PratciseChallengeIcon::end,
                &PratciseChallengeIcon::speed>();
}

void PratciseChallengeIcon::IconAnimation() {
    timer = kStartTime;
    isPlaying = true;
    ApplyAnimation();
}

void PratciseChallengeIcon::Update() {
    if (!isPlaying) return;
    timer += DeltaTime() * speed;
    isPlaying = timer <= kEndTime;
    ApplyAnimation();
}

void PratciseChallengeIcon::ApplyAnimation() {
    const float pulse = timer > 0 && timer < kPulseEnd ? 1 - std::abs(2 * std::fmod(timer, 1.0f) - 1) : 0;
    const float flightProgress = Clamp01(timer - kFlightStart);
    const float scale = Lerp(kInitialScale, 1, flightProgress) + pulse;
    icon->SetPosition(Lerp(start->Position(), end->Position(), flightProgress));
    icon->SetLocalScale({scale, scale, 1});
}

// ---- Stars ----

void PratciseChallengeStars::Describe(Type<PratciseChallengeStars>& type) {
    type.Fields<&PratciseChallengeStars::places, &PratciseChallengeStars::icons, &PratciseChallengeStars::trophy,
                &PratciseChallengeStars::star, &PratciseChallengeStars::type, &PratciseChallengeStars::attempts,
                &PratciseChallengeStars::score, &PratciseChallengeStars::time, &PratciseChallengeStars::entrance>();
}

void PratciseChallengeStars::Setup(bool awardsPoints, LevelChallengeType rankedBy) {
    for (const auto& row : {places, icons}) {
        for (const Ref<Image>& icon : row) icon->SetSprite(awardsPoints ? trophy : star);
    }
    const Asset<Picture>* const typeIcons[] = {nullptr, &time, &score,
                                               &attempts};  // in the order of LevelChallengeType
    const Asset<Picture>* typeIcon = typeIcons[size_t(rankedBy)];
    type->SetEnabled(typeIcon);
    if (typeIcon) type->SetSprite(*typeIcon);
}

void PratciseChallengeStars::UpdateIcons(int stars) const {
    for (size_t i = 0; i < icons.size(); ++i) icons[i]->SetEnabled(int(i) < stars);
}

}  // namespace Corvane::KeldarFootball
