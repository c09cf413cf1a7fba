#pragma once

#include "game/pitch/contracts/FieldObject.h"

namespace Corvane::KeldarFootball {
class SoccerPlayer;
}

namespace Corvane::KeldarFootball::AI::v2 {

class AiTestPlayer;

/// Joins a footballer to the brain of his team: one beside every footballer who can think.
class AIController : public Component {
public:
    static void Describe(Engine::Type<AIController>&) {}

    SoccerPlayer* ParentPlayer() const { return parentPlayer; }
    /// The same footballer, or none when he has no brain.
    AiTestPlayer* ParentPlayerAi() const { return parentPlayerAi; }
    FieldObjectType Type() const;

    void OnCreate() override;

private:
    Ref<SoccerPlayer> parentPlayer;
    Ref<AiTestPlayer> parentPlayerAi;
};

}  // namespace Corvane::KeldarFootball::AI::v2
