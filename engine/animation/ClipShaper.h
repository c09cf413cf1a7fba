#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/animation/Clip.h"
#include "engine/base/Hash.h"

namespace Corvane::Engine {

/// What a state may know of the machine's parameters while its clip is evaluated: those that it has latched as they
/// were on entry, all others as they are. Unknown ones read as 0.
class Parameters {
public:
    virtual float Get(NameHash name) const = 0;

protected:
    ~Parameters() = default;
};

/// Lets code shape what a clip does by parameters: a turn by an angle, a run-up by a distance. Where it leaves one out,
/// the clip plays as written.
struct ClipShaper {
    /// The way of the root between two shares of one round, 0 to 1.
    std::function<RootMotion(const Clip&, float from, float to, const Parameters&)> root;
    std::function<Pose(const Clip&, float share, const Parameters&)> pose;
};

/// By the name that clips call them by. Add to them before a machine is loaded.
std::map<std::string, ClipShaper, std::less<>>& ClipShapers();

}  // namespace Corvane::Engine
