#include "game/pitch/goal/ZadnaSiet.h"

#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<ZadnaSiet> kZadnaSiet;
}

void ZadnaSiet::Describe(Type<ZadnaSiet>& type) { type.Base<GoalNet>(); }

void ZadnaSiet::Default() {
    StopAllRoutines();
    block = true;
    vlnenieTag = false;
    SetDeformation({});
}

void ZadnaSiet::AfterGoal() {
    Default();
    block = false;
}

void ZadnaSiet::SetSietka(Vec3 velocity, Vec3 impulse) {
    constexpr float kDepth = 2;
    if (block || vlnenieTag || !BallController::Instance()) return;
    block = vlnenieTag = true;
    StartRoutine(AnimateBulge(Normalized(velocity - impulse / 10.0f) * kDepth));
}

/// Animates the net bulging around the ball: quickly outwards, then slowly back. `depth` is the maximum displacement.
Routine ZadnaSiet::AnimateBulge(Vec3 depth) {
    struct Swing {
        float speed;
        bool isOut;
    };
    for (const Swing swing : {Swing{6, true}, Swing{2, false}}) {
        for (float time = 0; time < 1;) {
            time += DeltaTime() * swing.speed;
            const float share = std::sin(std::min(time, 1.0f) * kPi / 2);
            if (const BallController* ball = BallController::Instance()) {
                SetDeformation({ball->Position(), depth * (swing.isOut ? share : 1 - share)});
            }
            co_await NextFrame();
        }
    }
    Default();
}

}  // namespace Corvane::KeldarFootball
