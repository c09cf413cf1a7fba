#include "game/foundation/app/DeviceServices.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<InGameAdsInit> kInGameAdsInit;
}

}  // namespace Corvane::KeldarFootball
