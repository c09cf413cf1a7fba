#pragma once

namespace Corvane::KeldarFootball {

class LoadingAnimBase;

/// Who leaves a scene through a loading screen; the first indicator that offers itself is the one.
class LoadingHost {
public:
    virtual ~LoadingHost() = default;
    virtual void BgLoaded(LoadingAnimBase& animation) = 0;
};

}  // namespace Corvane::KeldarFootball
