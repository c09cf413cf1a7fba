#pragma once

#include "game/match/crew/officials/Referee.h"

namespace Corvane::KeldarFootball {

/// The main referee. He follows the ball, backs off when it comes close, and stays away from goal lines and touchlines.
class RefereeMain : public Referee {
public:
    static void Describe(Type<RefereeMain>& type) { type.Base<Referee>(); }

protected:
    std::string_view RoleName() const override { return "main"; }
    std::optional<Vec3> PositionToWatch() const override;
    std::optional<Vec3> RestartPosition(GameState state, Vec3 watchedPosition) const override;
    void UpdateMovement(float distance) override;

private:
    bool IsLeavingField() const;
};

}  // namespace Corvane::KeldarFootball
