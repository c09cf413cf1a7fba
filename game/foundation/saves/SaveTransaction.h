#pragma once

namespace Corvane::KeldarFootball {

/// Saves related changes atomically: either all changes to progress stores, coins and GameData are written to disk, or
/// none.
///
///     SaveTransaction transaction;
///     Currency::Instance().UpdateByValue(-price);
///     cosmetics.Unlock(badge);  // changes its store and calls SaveProgress
///     if (!transaction.Commit()) ...
///
/// Until the commit, saving a store only marks it as changed and returns true. Nested transactions are committed by the
/// outermost one. Create the transaction on the stack, end it within the same frame, and never keep it across a
/// co_await.
class SaveTransaction {
public:
    SaveTransaction();
    ~SaveTransaction();
    SaveTransaction(const SaveTransaction&) = delete;
    SaveTransaction& operator=(const SaveTransaction&) = delete;

    /// Writes all changes to disk. If you don't call this, the destructor does. Returns false on a disk error. In that
    /// case, the previous save stays intact, and the next save of any store writes all changes.
    bool Commit();

private:
    bool isOpen = true;
};

}  // namespace Corvane::KeldarFootball
