#pragma once

namespace Corvane::KeldarFootball {

/// What belongs together is saved together: stores, coins and small values go to the disk in one step, or not at all.
///
///     SaveTogether together;
///     Currency::Instance().UpdateByValue(-price);
///     cosmetics.Unlock(badge);  // changes its store and calls SaveProgress
///     if (!together.Commit()) ...
///
/// Until then every save only marks its store, and answers true. One SaveTogether inside another waits for the outer
/// one. It lives on the stack and within a frame: never across a co_await.
class SaveTogether {
public:
    SaveTogether();
    ~SaveTogether();
    SaveTogether(const SaveTogether&) = delete;
    SaveTogether& operator=(const SaveTogether&) = delete;

    /// Writes all that has changed; the end of the scope does it for those who don't ask. False if the disk refuses:
    /// then it holds the moment before, and the next save of anything writes everything.
    bool Commit();

private:
    bool isOpen = true;
};

}  // namespace Corvane::KeldarFootball
