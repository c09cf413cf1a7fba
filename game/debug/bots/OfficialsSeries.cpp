#include "game/debug/bots/OfficialsSeries.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/match/crew/officials/RefereeController.h"
#include "game/pitch/contracts/GameBase.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<OfficialsSeries> kOfficialsSeries;
}

void OfficialsSeries::OnStart() { SetEnabled(GetObject().GetScene()->detail.ends_with("officials")); }

void OfficialsSeries::Update() {
    constexpr double kSeconds = 120;
    const GameBase* match = GameBase::Instance();
    const auto* officials = GetWorld().FindFirst<RefereeController>();
    if (!officials || !match || !match->IsPlaying()) return;
    const double delta = DeltaTime();
    playTime += delta;
    refereeOffset += officials->Main().Distance() * delta;
    leftAssistantOffset += officials->Assistant(FieldSide::Left).Distance() * delta;
    rightAssistantOffset += officials->Assistant(FieldSide::Right).Distance() * delta;
    if (playTime < kSeconds) return;
    Report(Format("officials referee={0:0.0} left={1:0.0} right={2:0.0}", refereeOffset / playTime,
                  leftAssistantOffset / playTime, rightAssistantOffset / playTime));
    GetWorld().Quit();
}

}  // namespace Corvane::KeldarFootball
