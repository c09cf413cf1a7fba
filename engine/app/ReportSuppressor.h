#pragma once

namespace Corvane::Engine {

/// While an instance of this class exists, Report prints nothing.
class ReportSuppressor {
public:
    ReportSuppressor() { ++count; }
    ~ReportSuppressor() { --count; }
    ReportSuppressor(const ReportSuppressor&) = delete;
    ReportSuppressor& operator=(const ReportSuppressor&) = delete;
    static bool IsActive() { return count > 0; }

private:
    static inline int count = 0;
};

}  // namespace Corvane::Engine
