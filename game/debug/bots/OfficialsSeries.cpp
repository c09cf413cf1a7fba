#include "game/debug/bots/OfficialsSeries.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/match/crew/officials/RefereeController.h"
#include "game/pitch/contracts/GameBase.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<OfficialsSeries> kOfficialsSeries;
}

void OfficialsSeries::OnStart() { SetEnabled(GetObject().GetScene()->detail.ends_with("officials")); }

void OfficialsSeries::Update() {
    constexpr double kSeconds = 120;
    const GameBase* match = GameBase::Instance();
    const auto* officials = GetWorld().FindFirst<RefereeController>();
    if (!officials || !match || !match->IsPlaying()) return;
    const double delta = Delta();
    played += delta;
    main += officials->Main().Distance() * delta;
    left += officials->Assistant(FieldSide::Left).Distance() * delta;
    right += officials->Assistant(FieldSide::Right).Distance() * delta;
    if (played < kSeconds) return;
    Report(
        Format("officials referee={0:0.0} left={1:0.0} right={2:0.0}", main / played, left / played, right / played));
    GetWorld().Quit();
}

}  // namespace Corvane::KeldarFootball
