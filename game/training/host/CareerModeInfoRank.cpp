#include "game/training/host/CareerModeInfoRank.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<CareerModeInfoRank> kRegistered;
}

void CareerModeInfoRank::Describe(Type<CareerModeInfoRank>& type) {
    type.Field("reward", &CareerModeInfoRank::reward);
    type.Field("label", &CareerModeInfoRank::label);
    type.Field("icon", &CareerModeInfoRank::icon);
}

}  // namespace Corvane::KeldarFootball
