#pragma once

namespace Corvane::KeldarFootball {

class LoadingAnimBase;

/// Interface for the object that loads scenes behind a loading screen. Loading indicators register themselves by
/// calling BgLoaded, and only the first one is used.
class LoadingHost {
public:
    virtual ~LoadingHost() = default;
    virtual void BgLoaded(LoadingAnimBase& animation) = 0;
};

}  // namespace Corvane::KeldarFootball
