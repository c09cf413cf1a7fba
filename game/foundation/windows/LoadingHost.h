#pragma once

namespace Corvane::KeldarFootball {

class LoadingAnimBase;

/// Changes scenes behind a loading screen. Loading indicators register with BgLoaded; the first one is used.
class LoadingHost {
public:
    virtual ~LoadingHost() = default;
    virtual void BgLoaded(LoadingAnimBase& animation) = 0;
};

}  // namespace Corvane::KeldarFootball
