/*
 * Connects a goalkeeper to his controller, which drives his tick and can lock him in addition to
 * the base class.
 */
#include "game/legacy/control/Brankar.h"

#include "game/legacy/control/BrankarController.h"
#include "game/pitch/contracts/GameBase.h"

namespace Corvane::KeldarFootball::Player::v1 {

namespace {
const ComponentRegistration<Brankar> kBrankar;
}

bool Brankar::IsLocked() const { return SoccerPlayer::IsLocked() || controller->IsLocked(); }

void Brankar::Tick(float) {
    // With a controller of another type, the tick does nothing.
    if (auto* keeper = dynamic_cast<BrankarController*>(controller.Get())) keeper->UpdateAI();
}

bool Brankar::CanMove() const {
    const GameBase* game = GameBase::Instance();
    return game && game->IsFacingPenalty();
}

}  // namespace Corvane::KeldarFootball::Player::v1
