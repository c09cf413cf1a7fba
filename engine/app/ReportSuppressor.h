#pragma once

namespace Corvane::Engine {

/// Report prints nothing while an instance exists. For code that causes events which shouldn't be reported.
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
