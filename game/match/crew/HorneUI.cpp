#include "game/match/crew/HorneUI.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<HorneUI> kHorneUI;
}

void HorneUI::Describe(Type<HorneUI>& type) {
    type.Field("canvas", &HorneUI::brankarTimerCanvas);
    type.Field("seconds", &HorneUI::brankarTimerText);
}

}  // namespace Corvane::KeldarFootball
