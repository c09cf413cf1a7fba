#pragma once

namespace Corvane::KeldarFootball {

/// Lies over a new menu until its first screen can be seen whole. If there is none, the loading screen does.
class MenuCover {
public:
    virtual ~MenuCover() = default;
    /// Takes it away.
    virtual void Uncover() = 0;
};

}  // namespace Corvane::KeldarFootball
