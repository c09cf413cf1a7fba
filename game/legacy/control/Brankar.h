#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball::Player::v1 {

/// A legacy goalkeeper (version 1), who is controlled by BrankarController.
class Brankar : public SoccerPlayer {
public:
    static void Describe(Engine::Type<Brankar>& type) { type.Base<SoccerPlayer>(); }

    bool IsLocked() const override;
    /// Whether the player can control the goalkeeper, which is only possible when he faces a penalty.
    bool CanMove() const override;
    void Tick(float) override;
};

}  // namespace Corvane::KeldarFootball::Player::v1
