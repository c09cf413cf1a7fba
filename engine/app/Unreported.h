#pragma once

namespace Corvane::Engine {

/// While one lives, Report prints nothing: for whoever lets others act who would tell of it.
class Unreported {
public:
    Unreported() { ++count; }
    ~Unreported() { --count; }
    Unreported(const Unreported&) = delete;
    Unreported& operator=(const Unreported&) = delete;
    static bool Holds() { return count > 0; }

private:
    static inline int count = 0;
};

}  // namespace Corvane::Engine
