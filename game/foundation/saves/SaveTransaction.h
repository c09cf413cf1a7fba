#pragma once

namespace Corvane::KeldarFootball {

/// Saves related changes together: stores, coins and small values are written to disk in one step, or not at all.
///
///     SaveTransaction together;
///     Currency::Instance().UpdateByValue(-price);
///     cosmetics.Unlock(badge);  // changes its store and calls SaveProgress
///     if (!together.Commit()) ...
///
/// Until then, every save only marks its store and returns true. A nested SaveTransaction waits for the outer one.
/// Create it on the stack, for a single frame, and never keep it across a co_await.
class SaveTransaction {
public:
    SaveTransaction();
    ~SaveTransaction();
    SaveTransaction(const SaveTransaction&) = delete;
    SaveTransaction& operator=(const SaveTransaction&) = delete;

    /// Writes all changes. Without this call, the destructor does. Returns false on a disk error. The disk then keeps
    /// the previous state, and the next save of anything writes all changes.
    bool Commit();

private:
    bool isOpen = true;
};

}  // namespace Corvane::KeldarFootball
