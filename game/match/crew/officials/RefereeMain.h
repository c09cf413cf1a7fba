#pragma once

#include "game/match/crew/officials/Referee.h"

namespace Corvane::KeldarFootball {

/// The main referee. He follows the ball, backs off when it comes close, and keeps away from goal lines and touchlines.
class RefereeMain : public Referee {
public:
    static void Describe(Type<RefereeMain>& type) { type.Base<Referee>(); }

protected:
    std::string_view Title() const override { return "main"; }
    std::optional<Vec3> Watched() const override;
    std::optional<Vec3> PlaceFor(GameState state, Vec3 watched) const override;
    void Decide(float distance) override;

private:
    bool LeavesField() const;
};

}  // namespace Corvane::KeldarFootball
