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

/// Stores the player's progress on the training map. Other game modes also store their unlocks and trophies here.
/// Adding a node invalidates pointers to existing nodes.
class CareerProgress : public IGameModeProgress {
public:
    static CareerProgress& Instance() { return ProgressManager::Instance().Get<CareerProgress>(); }

    // ---- Save file ----

    /// Loads the save file and migrates it if necessary, or creates a new one. Returns false if the file can't be read;
    /// in that case, it isn't overwritten.
    bool Prepare();
    bool SaveProgress() override;
    bool ReadProgress(bool force) override;
    /// Resets the progress, so that only the first node is open. Does not save.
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
    /// Adds a node's progress. If the node already exists, only updates its `completed` flag.
    void SetProgress(int careerId, const CareerProgressNode& node);
    /// Marks a node as completed and saves. Returns false if the node is locked or already completed.
    bool AddAndCompleteNode(int careerId);
    /// Opens all nodes whose predecessors are completed, except `current`. Returns the ids of the newly opened nodes.
    /// Does not save.
    std::vector<int> ContinueProgress(int current);

    /// Counts the training levels. Returns true if all of them are completed.
    bool GetStats(int& total, int& completed) const;
    bool IsTrophyClaimed(int trophyId) const;
    /// Returns whether the player has completed the basic training and claimed its trophy.
    bool LastTrophyIsClaimed() const { return IsTrophyClaimed(Core::LastBasicsTrophyId); }
    /// Returns whether this type of special match is unlocked. Special matches are unlocked by the trophies of the
    /// daily challenges.
    bool IsSpecialModeOpen(SpecialMode mode) const;

    // ---- The player's kit ----

    void SetCurrentKit(KitType type, int kitId, bool doSave) override;
    void GetCurrentKit(KitType& type, int& kitId) const override;

private:
    bool IsSaveValid() const override;

    /// Updates a save file from an earlier release to the current map.
    void Migrate();
    void CompleteNodesUpdate();
    void PartialNodesUpdate();
    /// Call this before any change. Loads the save file if necessary. Returns false if that fails or `careerId` is
    /// invalid.
    bool PrepareForChange(int careerId);
    /// Sets the state of a node, and marks the node as unseen if its state has changed.
    void SetNodeState(int careerId, bool open, bool completed);

    std::optional<CareerProgressSave> save;  ///< empty until it is loaded or created
};

}  // namespace Corvane::KeldarFootball
