#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball::Player::v1 {

/// A goalkeeper of the first generation. His controller decides by itself.
class Brankar : public SoccerPlayer {
public:
    static void Describe(Engine::Type<Brankar>& type) { type.Base<SoccerPlayer>(); }

    bool IsLocked() const override;
    /// The human only steers him when he faces a penalty.
    bool CanMove() const override;
    void Tick(float) override;
};

}  // namespace Corvane::KeldarFootball::Player::v1
