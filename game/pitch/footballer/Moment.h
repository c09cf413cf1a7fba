#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The same machine, which stays where it is put; clips that are only part of a state are states of their own.
std::shared_ptr<const StateTable> ForViewing(const StateTable& machine);
/// Tells an animator, or whatever else `set` reaches, what a state would be told in a match: "L" and "-90" turn to the
/// left.
void SetParameters(const std::string& state, const std::function<void(std::string_view name, float value)>& set);

/// A footballer who thinks of nothing and stands still at one moment of a movement, or goes on with it on the spot.
class Moment : public Component {
public:
    static void Describe(Type<Moment>& type);
    void OnStart() override;

private:
    std::string state = "Stand";
    float share = 0;  ///< of its time
    float speed = 0;  ///< 0 stands still
};

}  // namespace Corvane::KeldarFootball
