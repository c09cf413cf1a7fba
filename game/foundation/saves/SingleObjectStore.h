#pragma once

#include "game/foundation/saves/ProgressManager.h"

namespace Corvane::KeldarFootball {

/// Base class for a progress store that has a single, versioned save object. Derives from `Store`, which is either
/// IGameModeProgressNoKit or IGameModeProgress.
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
