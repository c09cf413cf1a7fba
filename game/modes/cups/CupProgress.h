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

/// The result of a cup match. `wonShootout` is empty if there was no shoot-out.
struct CupMatchResult {
    int playerGoals = 0, opponentGoals = 0;
    std::optional<bool> wonShootout = {};
    int length = 1;
};

/// The player's progress in a cup. Every step is saved immediately. Newly opened nodes are marked as unseen until the
/// map has shown them.
class CupProgress : public IGameModeProgress {
public:
    static CupProgress& Of(GameType game) { return Of(Cup::Get(game)); }
    static CupProgress& Of(const Cup& cup) { return ProgressManager::Instance().Get<CupProgress>(cup.name, cup); }
    explicit CupProgress(const Cup& cup) : cup(cup) {}
    const Cup& cup;

    // ---- Save file ----

    /// Loads the save or creates a new one. Returns false if the file can't be read, in which case nothing is written.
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
    std::string_view SaveFileName() const override { return file; }
    std::string_view ProgressIndexKey() const override { return fileIndex; }
    void SetCurrentKit(KitType type, int kitId, bool doSave) override;
    void GetCurrentKit(KitType& type, int& kitId) const override;

    // ---- Nodes ----

    const std::vector<CupProgressNode>& Items() const { return save.nodes; }
    const std::vector<CupMatchProgressNode>& Matches() const { return save.matchNodes; }
    /// Returns the node with this id, or nullptr if there is none.
    const CupProgressNode* GetProgressById(int id) const;
    const CupMatchProgressNode* GetMatch(int id) const;
    /// Marks all open nodes as seen. Call this after the map has shown them.
    void MarkNodesSeen();

    /// The chosen team, or 0.
    int PlayerTeamId() const;
    /// The heading of a match, such as "Round 2" or "Semi-finals".
    std::string MatchTitle(const CupMatchProgressNode& match) const;
    /// What the player's team has to achieve. Empty if the match or its tie has been won.
    std::string TaskText(const CupMatchProgressNode& match) const;
    /// The message after a match in which the player failed to advance.
    std::string DefeatText(const CupMatchProgressNode& match) const;
    /// The message after a match about what comes next.
    std::string NextStepText(const CupMatchProgressNode& played) const;
    /// True for the second leg of a tie. The player's team plays it away.
    bool IsSecondLeg(const CupMatchProgressNode& match) const;
    bool IsFinal(const CupMatchProgressNode& match) const;
    /// The first leg that belongs to a second leg.
    const CupMatchProgressNode& FirstLeg(const CupMatchProgressNode& second) const { return *(&second - 1); }
    /// The first open match that isn't completed, or nullptr.
    const CupMatchProgressNode* NextMatch() const;

    // ---- Progress ----

    int MaxStars() const;
    int TotalStars() const;
    bool HasEnoughStars() const;
    /// True if the qualification node is open and the player has enough stars.
    bool CanQualify() const;
    bool IsQualified() const;
    bool OpenButCantQualify() const;
    bool GroupStageIsDone() const { return IsStageCompleted(CupMatchStage::Group); }
    bool PlayoffStageIsDone() const { return IsLoaded() && IsStageCompleted(CupMatchStage::PlayOff); }
    bool IsInPlayoff() const;
    bool TrophyIsOpenNotClaimed() const;
    bool TrophyIsClaimed() const;
    /// True if the player has lost or drawn a match.
    bool PlayerLostMatch() const;

    // ---- Actions ----

    /// Chooses the team and resets all matches. Stars are kept.
    void SelectTeam(int id, KitType kit, int kitId);
    /// Records the result of a level. Its stars can only increase. Returns true if this completes the level for the
    /// first time.
    bool CompleteProgress(const CupDefinition& level, int points, bool isWon);
    /// Records the result of a match. Returns false if this match can't be played.
    bool CompleteMatch(int id, const CupMatchResult& result);
    /// Claims the cup's trophy and adds it to the trophy room. Returns false if the player hasn't won it, or if saving
    /// fails.
    bool ClaimTrophy();

    /// Raised after the other teams' matches have been drawn, which also determines the player's opponents.
    static inline Event<const CupProgress&, const CupDraw&> Drawn;

private:
    bool IsSaveValid() const override;

    CupProgressNode* FindNode(int id) { return const_cast<CupProgressNode*>(GetProgressById(id)); }
    const CupProgressNode* QualifyNode() const;
    const CupMatchProgressNode* TrophyNode() const;
    bool IsStageCompleted(CupMatchStage stage) const;
    /// The round of a match within its stage, from 0. Both legs of a tie share a round.
    int RoundOf(const CupMatchProgressNode& match) const;

    /// Opens all nodes that follow a node.
    void ContinueProgress(int current);
    void CreateGroupStage(int team);
    std::vector<int> GroupRivals(int team) const;
    void ProceedToNextStage();
    void ProceedToPlayoff();
    std::vector<SeasonScheduleGame> GroupGamesOf(int team) const;
    /// True if this result completes the match. A first leg is completed by any result, a second leg by a win on
    /// aggregate, and any other match by a win.
    bool CompletesMatch(const CupMatchProgressNode& match, const CupMatchResult& result) const;
    void CountAchievements(const CupMatchResult& result, bool isWon) const;
    /// Completes the second leg if replaying the first leg has turned a lost tie into a win.
    void CompleteReversedTie(const CupMatchProgressNode& first, CupMatchProgressNode& second);
    void SetPreference(std::string_view key, int value) const;

    const std::string file = cup.name + "Progress", fileIndex = file + "Index";
    CupProgressSave save;
};

}  // namespace Corvane::KeldarFootball
