#pragma once

#include "game/foundation/saves/ProgressManager.h"
#include "game/modes/cups/CupDraw.h"

namespace Corvane::KeldarFootball {

/// The saved state of a node on a cup's map.
class CupProgressNode : public BaseCareerProgressItem {
public:
    using BaseCareerProgressItem::BaseCareerProgressItem;
    static void Describe(Type<CupProgressNode>& type);
    int stars = 0;

    int NumStars() const override { return stars; }
    void SetStars(int count) override { stars = count; }
};

enum class CupMatchStage { Unknown, Group, PlayOff, Trophy };

class CupMatchProgressNode : public CupProgressNode {
public:
    CupMatchProgressNode() = default;
    CupMatchProgressNode(int levelId, CupMatchStage stage, int enemyTeamId)
        : CupProgressNode(levelId), stage(stage), enemyTeamId(enemyTeamId) {}
    static void Describe(Type<CupMatchProgressNode>& type);

    CupMatchStage stage = CupMatchStage::Unknown;
    int enemyTeamId = 0;  ///< the opponent; 0 until known
    int myScore = 0, theirScore = 0;
    bool wasShootout = false;  ///< the shoot-out counts as one goal for its winner
};

struct CupProgressSave {
    static void Describe(Type<CupProgressSave>& type);
    std::vector<CupProgressNode> nodes;            ///< team selection, levels and qualification
    std::vector<CupMatchProgressNode> matchNodes;  ///< matches of the chosen team, then the trophy
    int version = 0;
    KitType kitType = KitType::Home;
    int alternativeKitId = 0;
};

/// The result of a cup match. `wonShootout` is empty if no shoot-out took place.
struct CupMatchResult {
    int playerGoals = 0, opponentGoals = 0;
    std::optional<bool> wonShootout = {};
    int lengthSetting = 1;
};

/// Stores the player's progress in a cup. Every change is saved immediately.
class CupProgress : public IGameModeProgress {
public:
    static CupProgress& Get(GameType gameType) { return Get(Cup::Get(gameType)); }
    static CupProgress& Get(const Cup& cup) { return ProgressManager::Instance().Get<CupProgress>(cup.name, cup); }
    explicit CupProgress(const Cup& cup) : cup(cup) {}
    const Cup& cup;

    // ---- Save file ----

    /// Loads the save file or creates a new one. If the file can't be read, returns false and leaves it unchanged.
    bool Prepare();
    /// Resets all nodes. Does not save.
    void Create();
    /// Resets all nodes and the chosen team, and saves. Used when an update has changed the cup's teams.
    void ResetAndSave();

    bool SaveProgress() override { return IsLoaded() && IGameModeProgress::SaveProgress(save); }
    bool ReadProgress(bool force) override { return IGameModeProgress::ReadProgress(save, force); }
    int Version() const override { return IsLoaded() ? save.version : CurrentVersion(); }
    int CurrentVersion() const override { return cup.version; }
    bool WasUpdated() const override { return Version() != CurrentVersion(); }
    std::string_view SaveFileName() const override { return saveFileName; }
    std::string_view ProgressIndexKey() const override { return progressIndexKey; }
    void SetCurrentKit(KitType type, int kitId, bool doSave) override;
    void GetCurrentKit(KitType& type, int& kitId) const override;

    // ---- Nodes ----

    const std::vector<CupProgressNode>& Items() const { return save.nodes; }
    const std::vector<CupMatchProgressNode>& Matches() const { return save.matchNodes; }
    /// The node with this id, or nullptr if there is none.
    const CupProgressNode* GetProgressById(int id) const;
    const CupMatchProgressNode* GetMatch(int id) const;
    /// Marks all unlocked nodes as seen. Call after the map has shown them.
    void MarkNodesSeen();

    /// The chosen team, or 0.
    int PlayerTeamId() const;
    /// The heading of a match, such as "Round 2" or "Semi-finals".
    std::string MatchTitle(const CupMatchProgressNode& match) const;
    /// The player's task in this match, or an empty string if the match or its tie has already been won.
    std::string ObjectiveText(const CupMatchProgressNode& match) const;
    /// The text shown after a match if the player's team doesn't advance.
    std::string DefeatText(const CupMatchProgressNode& match) const;
    /// The text shown after a match to announce what comes next.
    std::string NextStepText(const CupMatchProgressNode& playedMatch) const;
    /// Whether this is the second leg of a tie, which the player's team plays away.
    bool IsSecondLeg(const CupMatchProgressNode& match) const;
    bool IsFinal(const CupMatchProgressNode& match) const;
    /// The first leg of the tie whose second leg is `secondLeg`.
    const CupMatchProgressNode& FirstLeg(const CupMatchProgressNode& secondLeg) const { return *(&secondLeg - 1); }
    /// The first unlocked match that hasn't been completed, or nullptr.
    const CupMatchProgressNode* NextMatch() const;

    // ---- Progress ----

    int MaxStars() const;
    int TotalStars() const;
    bool HasEnoughStars() const;
    /// Whether the player has reached the qualification node and has enough stars.
    bool CanQualify() const;
    bool IsQualified() const;
    bool OpenButCantQualify() const;
    bool GroupStageIsDone() const { return IsStageCompleted(CupMatchStage::Group); }
    bool PlayoffStageIsDone() const { return IsLoaded() && IsStageCompleted(CupMatchStage::PlayOff); }
    bool IsInPlayoff() const;
    bool TrophyIsOpenNotClaimed() const;
    bool TrophyIsClaimed() const;
    /// Whether the player has lost or drawn any match of this cup.
    bool PlayerLostMatch() const;

    // ---- Actions ----

    /// Sets the player's team and kit, and resets all matches. The player keeps their stars.
    void SelectTeam(int id, KitType kit, int kitId);
    /// Records the result of a level. Keeps the highest number of stars. Returns true if the level is completed for the
    /// first time.
    bool CompleteProgress(const CupDefinition& level, int points, bool isWon);
    /// Records the result of a match. Returns false if this match can't be played.
    bool RecordMatchResult(int id, const CupMatchResult& result);
    /// Claims the cup's trophy. Returns false if the player hasn't won it, or if saving fails.
    bool ClaimTrophy();

    /// Raised after the draw of the knockout rounds, which determines the player's opponents.
    static inline Event<const CupProgress&, const CupDraw&> DrawCompleted;

private:
    bool IsSaveValid() const override;

    CupProgressNode* FindNode(int id) { return const_cast<CupProgressNode*>(GetProgressById(id)); }
    const CupProgressNode* QualifyNode() const;
    const CupMatchProgressNode* TrophyNode() const;
    bool IsStageCompleted(CupMatchStage stage) const;
    /// The round of a match within its stage, starting at 0. Both legs of a tie are in the same round.
    int RoundOf(const CupMatchProgressNode& match) const;

    /// Opens all nodes that follow a node.
    void ContinueProgress(int current);
    void CreateGroupStage(int team);
    std::vector<int> GroupOpponentIds(int team) const;
    void ProceedToNextStage();
    void ProceedToPlayoff();
    std::vector<SeasonScheduleGame> GroupGamesOf(int team) const;
    /// Whether this result completes the match. A first leg is completed by any result, a second leg by a win on
    /// aggregate, and any other match by a win.
    bool CompletesMatch(const CupMatchProgressNode& match, const CupMatchResult& result) const;
    void UpdateAchievements(const CupMatchResult& result, bool isWon) const;
    /// Completes the second leg of a tie if the player's team wins on aggregate after replaying the first leg.
    void CompleteTieAfterReplay(const CupMatchProgressNode& first, CupMatchProgressNode& second);
    void SetPreference(std::string_view key, int value) const;

    const std::string saveFileName = cup.name + "Progress", progressIndexKey = saveFileName + "Index";
    CupProgressSave save;
};

}  // namespace Corvane::KeldarFootball
