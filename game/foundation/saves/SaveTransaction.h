#pragma once

namespace Corvane::KeldarFootball {

/// Saves related changes together: stores, coins and small values are written to disk in one step, or not at all.
///
///     SaveTransaction transaction;
///     Currency::Instance().UpdateByValue(-price);
///     cosmetics.Unlock(badge);  // changes its store and calls SaveProgress
///     if (!transaction.Commit()) ...
///
/// Until the commit, every save only marks its store and returns true. A nested SaveTransaction waits for the outer
/// one. Create it on the stack, for a single frame, and never keep it across a co_await.
class SaveTransaction {
public:
    SaveTransaction();
    ~SaveTransaction();
    SaveTransaction(const SaveTransaction&) = delete;
    SaveTransaction& operator=(const SaveTransaction&) = delete;

    /// Writes all changes. If this is never called, the destructor writes them. Returns false on a disk error. The disk
    /// then keeps the previous state, and the next save of any store writes all changes.
    bool Commit();

private:
    bool isOpen = true;
};

}  // namespace Corvane::KeldarFootball
