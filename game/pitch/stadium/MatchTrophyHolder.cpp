#include "game/pitch/stadium/MatchTrophyHolder.h"

#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<MatchTrophyHolder> kMatchTrophyHolder;
}

void MatchTrophyHolder::Describe(Type<MatchTrophyHolder>& type) {
    type.Fields<&MatchTrophyHolder::trophyParent, &MatchTrophyHolder::ballParent>();
}

void MatchTrophyHolder::SetTrophy(Object& model, Vec3 localPosition) {
    trophy = &model;
    model.SetParent(trophyParent, false);
    model.SetLocalPosition(localPosition);
    model.SetLocalRotation(Quat(1, 0, 0, 0));
}

void MatchTrophyHolder::SetBall(BallController* ball) {
    if (!ball) return;
    ball->SetParent(ballParent);
    ball->GetObject().SetLocalPosition(kZero);
}

void MatchTrophyHolder::Clear() {
    if (trophy) trophy->Destroy();
    trophy = nullptr;
}

}  // namespace Corvane::KeldarFootball
