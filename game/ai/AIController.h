#pragma once

#include "game/pitch/contracts/FieldObject.h"

namespace Corvane::KeldarFootball {
class SoccerPlayer;
}

namespace Corvane::KeldarFootball::AI::v2 {

class AiTestPlayer;

/// Links a footballer to the AI of his team, which keeps a list of these components.
class AIController : public Component {
public:
    static void Describe(Engine::Type<AIController>&) {}

    SoccerPlayer* ParentPlayer() const { return parentPlayer; }
    /// The footballer as an AiTestPlayer, or nullptr if he isn't one.
    AiTestPlayer* ParentPlayerAi() const { return parentPlayerAi; }
    FieldObjectType Type() const;

    void OnCreate() override;

private:
    Ref<SoccerPlayer> parentPlayer;
    Ref<AiTestPlayer> parentPlayerAi;
};

}  // namespace Corvane::KeldarFootball::AI::v2
