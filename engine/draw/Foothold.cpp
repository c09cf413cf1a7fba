#include "engine/draw/Foothold.h"

#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {

const Register<Foothold> kFoothold;

constexpr float kStep = 0.14f, kLift = 0.16f;  // seconds and height of a step
constexpr float kFastest = 4;                  // a foot that its pose moves faster over the grass is meant to glide

/// True while a pose has the whole sole on the ground.
bool Stands(const Pose::Limb& foot) {
    constexpr float kHighest = 0.215f, kFlat = 4;
    return foot.at.y < kHighest && std::abs(foot.turn.x) < kFlat;
}

}  // namespace

/// A body that keeps still also puts right what is hardly to be seen.
bool Foothold::Foot::IsLeftBehind() const {
    const float far = isCalm ? 0.08f : 0.2f, turned = isCalm ? 12.0f : 30.0f;
    return glm::length(rest) > far || std::abs(restTurn) > turned;
}

void Foothold::Foot::GoOn(float share) {
    const float left = 1 - std::min(share, 1.0f);
    rest *= left;
    restTurn *= left;
}

void Foothold::Follow(Foot& foot, const Pose::Limb& limb, float seconds) {
    constexpr float kLongest = 0.1f, kLeap = 1;  // seconds without a picture; a way in one frame
    const Vec3 at = GetObject().PointToWorld(limb.at);
    const float turn = GetObject().Heading() + limb.turn.y;
    const Vec3 way = Flat(at - foot.posed);
    if (seconds < 0 || seconds > kLongest || glm::length(way) > kLeap) return void(foot = {at, turn});
    const float turned = DeltaAngle(foot.posedTurn, turn), speed = glm::length(way) / seconds;
    foot.posed = at;
    foot.posedTurn = turn;
    foot.isCalm = speed < 0.1f && std::abs(turned) < 10 * seconds;
    if (foot.step < 1) {
        const float done = std::min(foot.step + seconds / kStep, 1.0f);
        foot.GoOn((done - foot.step) / (1 - foot.step));
        foot.step = done;
    } else if (!Stands(limb) || speed > kFastest) {
        foot.GoOn(seconds / kStep);
    } else {
        foot.rest -= way;
        foot.restTurn -= turned;
    }
}

/// Lets feet that were left behind step, one after the other. The one on the side that the body turns to goes first, so
/// that toes never point at each other.
void Foothold::Step() {
    const bool turnsRight = right.restTurn + left.restTurn < 0;
    Foot &first = turnsRight ? right : left, &second = turnsRight ? left : right;
    if (first.IsLeftBehind() && first.step == 1 && second.step > 0.5f) first.step = 0;
    if (second.IsLeftBehind() && second.step == 1 && first.step > 0.5f) second.step = 0;
}

bool Foothold::Hold(Pose& pose) {
    if (!IsEnabled()) return false;
    const double now = GetWorld().clock.Time();
    if (const float seconds = float(now - std::exchange(heldAt, now)); seconds != 0) {
        Follow(right, pose.rightFoot, seconds);
        Follow(left, pose.leftFoot, seconds);
        Step();
    }

    constexpr float kSeen = 0.005f, kSeenTurn = 0.5f;
    bool isElsewhere = false;
    for (const auto& [foot, limb] : {std::pair(&right, &pose.rightFoot), std::pair(&left, &pose.leftFoot)}) {
        if (glm::length(foot->rest) < kSeen && std::abs(foot->restTurn) < kSeenTurn) continue;
        isElsewhere = true;
        limb->at += glm::inverse(glm::mat3(GetObject().ToWorld())) * foot->rest;
        limb->at.y += 4 * kLift * foot->step * (1 - foot->step);
        limb->turn.y += foot->restTurn;
    }
    return isElsewhere;
}

}  // namespace Corvane::Engine
