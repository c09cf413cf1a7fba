#pragma once

namespace Corvane::KeldarFootball {

/// Saves related changes atomically: progress stores, coins and GameData values are written to disk together, or not at
/// all.
///
///     SaveTransaction transaction;
///     Currency::Instance().UpdateByValue(-price);
///     cosmetics.Unlock(badge);  // changes its store and calls SaveProgress
///     if (!transaction.Commit()) ...
///
/// Until the commit, saving a store only marks it as changed and returns true. A nested transaction is written by the
/// outer one. Create the transaction on the stack, end it within the same frame, and never keep it across a co_await.
class SaveTransaction {
public:
    SaveTransaction();
    ~SaveTransaction();
    SaveTransaction(const SaveTransaction&) = delete;
    SaveTransaction& operator=(const SaveTransaction&) = delete;

    /// Writes all changes to disk. If this is never called, the destructor does it. Returns false on a disk error. In
    /// that case, the previous state stays on disk, and the next save of any store writes all changes.
    bool Commit();

private:
    bool isOpen = true;
};

}  // namespace Corvane::KeldarFootball
