#pragma once

namespace Corvane::KeldarFootball {

/// Covers the menu until its first screen is completely rendered. If the scene has no MenuCover, the menu shows its
/// loading screen instead.
class MenuCover {
public:
    virtual ~MenuCover() = default;
    virtual void RevealMenu() = 0;
};

}  // namespace Corvane::KeldarFootball
