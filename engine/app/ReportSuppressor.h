#pragma once

namespace Corvane::Engine {

/// RAII guard that suppresses the output of Report() during its lifetime.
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
