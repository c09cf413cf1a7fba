#pragma once

#include "game/foundation/saves/ProgressManager.h"

namespace Corvane::KeldarFootball {

/// Base class for a progress store that has a single, versioned save object. `Store` is one of the two base classes in
/// ProgressManager.h.
template <class Save, class Store = IGameModeProgressNoKit>
class SingleObjectStore : public Store {
public:
    bool SaveProgress() override { return Store::SaveProgress(save); }
    bool ReadProgress(bool force) override { return Store::ReadProgress(save, force); }
    int Version() const override { return save.version; }
    int CurrentVersion() const override { return Save::kVersion; }

protected:
    Save save;
};

}  // namespace Corvane::KeldarFootball
