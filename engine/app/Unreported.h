#pragma once

namespace Corvane::Engine {

/// Report prints nothing while an instance exists. For code that causes events which shouldn't be reported.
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
