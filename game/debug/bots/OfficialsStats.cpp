#include "game/debug/bots/OfficialsStats.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/match/crew/officials/RefereeController.h"
#include "game/pitch/contracts/GameBase.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<OfficialsStats> kOfficialsStats;
}

void OfficialsStats::OnStart() { SetEnabled(GetObject().GetScene()->options.ends_with("officials")); }

void OfficialsStats::Update() {
    constexpr double kSeconds = 120;
    const GameBase* match = GameBase::Instance();
    const auto* officials = GetWorld().FindFirst<RefereeController>();
    if (!officials || !match || !match->IsPlaying()) return;
    const double delta = DeltaTime();
    playTime += delta;
    refereeOffset += officials->MainReferee().DistanceToDestination() * delta;
    leftAssistantOffset += officials->Assistant(FieldSide::Left).DistanceToDestination() * delta;
    rightAssistantOffset += officials->Assistant(FieldSide::Right).DistanceToDestination() * delta;
    if (playTime < kSeconds) return;
    Report(Format("officials referee={0:0.0} left={1:0.0} right={2:0.0}", refereeOffset / playTime,
                  leftAssistantOffset / playTime, rightAssistantOffset / playTime));
    GetWorld().Quit();
}

}  // namespace Corvane::KeldarFootball
