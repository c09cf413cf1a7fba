#pragma once

#include <optional>

#include "game/catalogue/modes/CareerDatabase.h"
#include "game/foundation/saves/InsertionOrderedMap.h"
#include "game/foundation/saves/ProgressManager.h"

namespace Corvane::KeldarFootball {

using CareerProgressNode = BaseCareerProgressItem;

/// The saved progress on the training map.
struct CareerProgressSave {
    static void Describe(Type<CareerProgressSave>& type);
    InsertionOrderedMap<CareerProgressNode> progress;  ///< by node id
    KitType kitType = KitType::Home;
    int alternativeKitId = 0;
    int version = 0;
};

/// Stores the player's progress on the training map, and the unlocks and trophies of all game modes.
class CareerProgress : public IGameModeProgress {
public:
    static CareerProgress& Instance() { return ProgressManager::Instance().Get<CareerProgress>(); }

    // ---- Save file ----

    /// Loads the save file and migrates it if necessary, or creates a new one. If the file can't be read, returns false
    /// and leaves it unchanged.
    bool Prepare();
    bool SaveProgress() override;
    bool ReadProgress(bool force) override;
    /// Resets all progress. Afterwards, only the first node is open. Does not save.
    void Create();

    int Version() const override { return save ? save->version : CurrentVersion(); }
    int CurrentVersion() const override { return 9; }
    bool WasUpdated() const override { return Version() != CurrentVersion(); }
    std::string_view SaveFileName() const override { return Core::CareerSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::CareerProgressIndexKey; }

    // ---- Nodes ----

    /// A node's saved progress, or nullptr if there is none. The pointer becomes invalid when another node is added.
    CareerProgressNode* GetProgressById(int careerId);
    const CareerProgressNode* GetProgressById(int careerId) const;
    bool IsCompleted(int careerId) const;
    /// Adds a node's progress. If the node already exists, only updates its `completed` flag.
    void SetProgress(int careerId, const CareerProgressNode& node);
    /// Marks a node as completed and saves. Returns false if the node is locked or already completed.
    bool AddAndCompleteNode(int careerId);
    /// Unlocks all nodes whose previous nodes are completed, except `currentNodeId`. Returns the ids of the newly
    /// unlocked nodes. Does not save.
    std::vector<int> ContinueProgress(int currentNodeId);

    /// Counts all training levels (`total`) and the completed ones (`completed`). Returns true if all are completed.
    bool GetStats(int& total, int& completed) const;
    bool IsTrophyClaimed(int trophyId) const;
    /// Whether the player has completed the basic training and claimed its trophy.
    bool LastTrophyIsClaimed() const { return IsTrophyClaimed(Core::LastBasicsTrophyId); }
    /// Whether this type of special match is unlocked. The player unlocks special matches by winning trophies in the
    /// daily challenges.
    bool IsSpecialModeOpen(SpecialMode mode) const;

    // ---- The player's kit ----

    void SetCurrentKit(KitType type, int kitId, bool doSave) override;
    void GetCurrentKit(KitType& type, int& kitId) const override;

private:
    bool IsSaveValid() const override;

    /// Updates a save file from an earlier release to the current training map.
    void Migrate();
    void CompleteNodesUpdate();
    void PartialNodesUpdate();
    /// Loads the save file if necessary. Call before any change. Returns false if the file can't be loaded or
    /// `careerId` is invalid.
    bool LoadForNodeChange(int careerId);
    /// Sets whether a node is open and completed. If this changes the node, also marks it as unseen.
    void SetNodeState(int careerId, bool isOpen, bool isCompleted);

    std::optional<CareerProgressSave> save;  ///< empty until it is loaded or created
};

}  // namespace Corvane::KeldarFootball
