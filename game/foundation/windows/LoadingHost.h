#pragma once

namespace Corvane::KeldarFootball {

class LoadingAnimBase;

/// Implemented by the object that changes scenes behind a loading screen. Loading indicators register with BgLoaded,
/// and the first one is used.
class LoadingHost {
public:
    virtual ~LoadingHost() = default;
    virtual void BgLoaded(LoadingAnimBase& animation) = 0;
};

}  // namespace Corvane::KeldarFootball
