#pragma once

#include <optional>

#include "game/catalogue/modes/CareerDatabase.h"
#include "game/foundation/saves/ProgressManager.h"
#include "game/foundation/saves/SavedMap.h"

namespace Corvane::KeldarFootball {

using CareerProgressNode = BaseCareerProgressItem;

/// The saved progress on the training map.
struct CareerProgressSave {
    static void Describe(Type<CareerProgressSave>& type);
    SavedMap<CareerProgressNode> progress;  ///< by node id
    KitType kitType = KitType::Home;
    int alternativeKitId = 0;
    int version = 0;
};

/// The player's progress on the training map. Other modes also store their unlocks and trophies here, under their own
/// ids; a trophy is stored under its careerId. Adding a node invalidates pointers to existing nodes.
class CareerProgress : public IGameModeProgress {
public:
    static CareerProgress& Instance() { return ProgressManager::Instance().Get<CareerProgress>(); }

    // ---- Save file ----

    /// Loads the save and migrates it if necessary, or creates a new one. If the file can't be read, returns false, and
    /// nothing is loaded or written.
    bool Prepare();
    bool SaveProgress() override;
    bool ReadProgress(bool force) override;
    /// Creates a map with only the first node open. Does not save.
    void Create();

    int Version() const override { return save ? save->version : CurrentVersion(); }
    int CurrentVersion() const override { return 9; }
    bool WasUpdated() const override { return Version() != CurrentVersion(); }
    std::string_view SaveFileName() const override { return Core::CareerSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::CareerProgressIndexKey; }

    // ---- Nodes ----

    /// Returns a node's saved progress, or nullptr if there is none.
    CareerProgressNode* GetProgressById(int careerId);
    const CareerProgressNode* GetProgressById(int careerId) const;
    bool IsCompleted(int careerId) const;
    /// Adds a node. If it already exists, only its `completed` flag is updated.
    void SetProgress(int careerId, const CareerProgressNode& node);
    /// Completes a node that is open or not saved yet, and saves the progress. Returns false for any other node.
    bool AddAndCompleteNode(int careerId);
    /// Opens all nodes except `current` whose predecessors are completed, and returns their ids. Does not save.
    std::vector<int> ContinueProgress(int current);

    /// Counts the levels of the map. Returns true if all are completed.
    bool GetStats(int& total, int& completed) const;
    bool IsTrophyClaimed(int trophyId) const;
    /// True if the player has completed the first section of the training map, i.e. claimed its trophy.
    bool LastTrophyIsClaimed() const { return IsTrophyClaimed(Core::LastBasicsTrophyId); }
    /// True if the player has unlocked this kind of special match. The trophies of the daily challenges unlock them.
    bool IsSpecialModeOpen(SpecialMode mode) const;

    // ---- The player's kit ----

    void SetCurrentKit(KitType type, int kitId, bool doSave) override;
    void GetCurrentKit(KitType& type, int& kitId) const override;

private:
    bool IsSaveValid() const override;

    /// Migrates an older save to the current map.
    void Migrate();
    void CompleteNodesUpdate();
    void PartialNodesUpdate();
    /// Loads the save if necessary. Returns false if that fails or the id is invalid. Call this before any change.
    bool PrepareForChange(int careerId);
    /// Sets the state of a node. If the state changes, the map shows the node as new.
    void SetNodeState(int careerId, bool open, bool completed);

    std::optional<CareerProgressSave> save;  ///< empty until it is loaded or created
};

}  // namespace Corvane::KeldarFootball
