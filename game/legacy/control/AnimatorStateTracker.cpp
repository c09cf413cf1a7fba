/*
 * Turns the names of the current and next animator states into flags, which the queries in the
 * header then test. The answers are as old as the last Update, so it has to run before them
 * whenever the animator has moved on.
 */
#include "game/legacy/control/AnimatorStateTracker.h"

namespace Corvane::KeldarFootball::Player::v2 {

uint16_t AnimatorStateTracker::FlagsFor(NameHash stateHash) {
    static constexpr std::pair<NameHash, Flag> kStateFlags[] = {
        {HashName("Stand"), Idle},          {HashName("Idle"), Idle},           {HashName("locomotion"), Locomotion},
        {HashName("TurnLeft"), Pivot},      {HashName("TurnRight"), Pivot},     {HashName("IdleTurnLeft"), Pivot},
        {HashName("IdleTurnRight"), Pivot}, {HashName("Stopping"), Stopping},   {HashName("defending"), Defending},
        {HashName("roh_R"), SetPiece},      {HashName("out_wait"), SetPiece},   {HashName("out_vhod"), SetPiece},
        {HashName("prihravka"), Kick},      {HashName("KickLeftFoot"), Kick},   {HashName("KickRightFoot"), Kick},
        {HashName("kop_90"), Kick},         {HashName("kop_90_R"), Kick},       {HashName("kop_180_R"), Kick},
        {HashName("skok"), Trick},          {HashName("finta_R"), Trick},       {HashName("finta_L"), Trick},
        {HashName("prekop_180"), Trick},    {HashName("prehadzovacka"), Trick}, {HashName("tackle_R_move_L"), Tackle},
        {HashName("slide"), Slide},         {HashName("fall"), Fall},           {HashName("stagger"), Fall},
    };
    const auto found = std::ranges::find(kStateFlags, stateHash, &std::pair<NameHash, Flag>::first);
    // A state missing from the table gives no flags, so it never counts as an action that blocks
    // others.
    return found == std::end(kStateFlags) ? 0 : found->second;
}

void AnimatorStateTracker::Update(const Animator& animator) {
    const NameHash nextState = animator.NextState().name;
    currentFlags = FlagsFor(animator.CurrentState().name);
    // Outside a transition the next flags are cleared, or the last action would linger. From
    // "Idle" to "slide", the flags are Idle and Slide, so the footballer already counts as
    // performing an action.
    nextFlags = nextState ? FlagsFor(nextState) : 0;
    isInTransition = nextState != 0;
}

}  // namespace Corvane::KeldarFootball::Player::v2
