#include "game/modes/cups/CupProgress.h"

#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/ProgressEvents.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kMaxStars = 3;

CupMatchStage StageOf(CupNodeType type) {
    switch (type) {
        case CupNodeType::GroupMatch:
            return CupMatchStage::Group;
        case CupNodeType::PlayoffMatch:
            return CupMatchStage::PlayOff;
        case CupNodeType::Trophy:
            return CupMatchStage::Trophy;
        default:
            return CupMatchStage::Unknown;
    }
}

}  // namespace

void CupProgressNode::Describe(Type<CupProgressNode>& type) {
    type.Base<BaseCareerProgressItem>();
    type.Fields<&CupProgressNode::stars>();
}

void CupMatchProgressNode::Describe(Type<CupMatchProgressNode>& type) {
    type.Base<CupProgressNode>();
    type.Fields<&CupMatchProgressNode::stage, &CupMatchProgressNode::enemyTeamId, &CupMatchProgressNode::myScore,
                &CupMatchProgressNode::theirScore, &CupMatchProgressNode::wasShootout>();
}

void CupProgressSave::Describe(Type<CupProgressSave>& type) {
    type.Fields<&CupProgressSave::nodes, &CupProgressSave::matchNodes, &CupProgressSave::version,
                &CupProgressSave::kitType, &CupProgressSave::alternativeKitId>();
}

// ---- Save file ----

bool CupProgress::Prepare() {
    if (LoadProgress()) return true;
    if (LastLoadResponse() != Core::LoadResponse::FileDoesNotExist) return false;
    ResetAndSave();
    return true;
}

void CupProgress::Create() {
    save = {};
    save.version = CurrentVersion();
    for (const CupDefinition& node : cup.Nodes()) {
        if (StageOf(node.nodeType) == CupMatchStage::Unknown) save.nodes.emplace_back(node.id);
    }
    save.nodes.front().open = true;
    CreateGroupStage(0);
    _loaded = true;
}

void CupProgress::ResetAndSave() {
    const SaveTransaction transaction;
    Create();
    if (PlayerTeamId() != 0) GameData::SetInt(cup.teamIdSaveKey, 0);
    SaveProgress();
}

/// Whether the saved nodes match the cup's definition and have valid values.
bool CupProgress::IsSaveValid() const {
    if (save.version != cup.version) return true;  // saves of other versions are reset after loading
    size_t nodeCount = 0, matchCount = 0;
    for (const CupDefinition& node : cup.Nodes()) {
        const CupMatchStage stage = StageOf(node.nodeType);
        if (stage == CupMatchStage::Unknown) {
            if (nodeCount == save.nodes.size() || save.nodes[nodeCount].levelId != node.id) return false;
            const int maxStars = node.nodeType == CupNodeType::NormalMode ? kMaxStars : 0;
            if (save.nodes[nodeCount].stars < 0 || save.nodes[nodeCount].stars > maxStars) return false;
            ++nodeCount;
        } else {
            if (matchCount == save.matchNodes.size() || save.matchNodes[matchCount].levelId != node.id) return false;
            const CupMatchProgressNode& match = save.matchNodes[matchCount++];
            const bool isKnown = match.enemyTeamId == 0 || cup.Groups().GetGroupForTeam(match.enemyTeamId);
            if (match.stage != stage || !isKnown || match.myScore < 0 || match.theirScore < 0) return false;
        }
    }
    return nodeCount == save.nodes.size() && matchCount == save.matchNodes.size();
}

void CupProgress::SetCurrentKit(KitType type, int kitId, bool doSave) {
    save.kitType = type;
    save.alternativeKitId = kitId;
    if (doSave) SaveProgress();
}
void CupProgress::GetCurrentKit(KitType& type, int& kitId) const {
    type = save.kitType;
    kitId = save.alternativeKitId;
}

// ---- Nodes ----

const CupProgressNode* CupProgress::GetProgressById(int id) const {
    const auto found = std::ranges::find(save.nodes, id, &CupProgressNode::levelId);
    return found != save.nodes.end() ? &*found : GetMatch(id);
}
const CupMatchProgressNode* CupProgress::GetMatch(int id) const {
    const auto found = std::ranges::find(save.matchNodes, id, &CupMatchProgressNode::levelId);
    return found == save.matchNodes.end() ? nullptr : &*found;
}

void CupProgress::MarkNodesSeen() {
    bool hasUnseen = false;
    const auto markSeen = [&hasUnseen](CupProgressNode& node) {
        hasUnseen |= node.open && !std::exchange(node.seen, true);
    };
    std::ranges::for_each(save.nodes, markSeen);
    std::ranges::for_each(save.matchNodes, markSeen);
    if (hasUnseen) SaveProgress();
}

int CupProgress::PlayerTeamId() const { return GameData::GetIntOr(cup.teamIdSaveKey, 0); }

const CupProgressNode* CupProgress::QualifyNode() const {
    const auto found = std::ranges::find(cup.Nodes(), CupNodeType::QualifyFinal, &CupDefinition::nodeType);
    return GetProgressById(found->id);
}
const CupMatchProgressNode* CupProgress::TrophyNode() const {
    return save.matchNodes.empty() ? nullptr : &save.matchNodes.back();
}

int CupProgress::RoundOf(const CupMatchProgressNode& match) const {
    const auto isSameStage = [&](const CupMatchProgressNode& other) { return other.stage == match.stage; };
    const int index = int(std::count_if(save.matchNodes.data(), &match, isSameStage));
    return cup.HasTwoLegs() ? index / 2 : index;
}
bool CupProgress::IsFinal(const CupMatchProgressNode& match) const { return &match + 1 == TrophyNode(); }
bool CupProgress::IsSecondLeg(const CupMatchProgressNode& match) const {
    return cup.HasTwoLegs() && (&match - save.matchNodes.data()) % 2 == 1;
}

std::string CupProgress::MatchTitle(const CupMatchProgressNode& match) const {
    const int round = RoundOf(match);
    if (match.stage == CupMatchStage::Group) return Format("{0} {1}", Loc::Get("label_round"), round + 1);
    constexpr int kFinalStage = 3;
    return Loc::Get(Format("tournament_stage{0}", kFinalStage - RoundOf(*(TrophyNode() - 1)) + round));
}

const CupMatchProgressNode* CupProgress::NextMatch() const {
    const auto isPending = [](const CupMatchProgressNode& match) {
        return match.stage != CupMatchStage::Trophy && match.open && !match.completed;
    };
    const auto found = std::ranges::find_if(save.matchNodes, isPending);
    return found == save.matchNodes.end() ? nullptr : &*found;
}

std::string CupProgress::ObjectiveText(const CupMatchProgressNode& match) const {
    const bool isTie = cup.HasTwoLegs() && !IsFinal(match), isSecond = IsSecondLeg(match);
    if ((isTie && !isSecond ? *(&match + 1) : match).completed) return "";
    if (!isTie) return Loc::Get("match_mustwin");
    if (!isSecond || !match.open) return Loc::Get("tournament_info_1");
    const CupMatchProgressNode& first = FirstLeg(match);
    const auto name = [](int id) {
        const TeamDefinition* team = Database::Get<TeamDatabase>().GetTeamById(id);
        return team ? TeamDisplay::AbbreviationOf(*team) : "?";
    };
    const std::string home = Format("{0} {1}", name(PlayerTeamId()), first.myScore);
    const std::string away = Format("{0} {1}", first.theirScore, name(first.enemyTeamId));
    return Format(Loc::Get("match_firstleg"), home, away) + "\n" + Loc::Get("tournament_info_2");
}

std::string CupProgress::DefeatText(const CupMatchProgressNode& match) const {
    return Loc::Get(cup.HasTwoLegs() && IsFinal(match) ? "copa_msg_lost" : cup.lostTextKey);
}

std::string CupProgress::NextStepText(const CupMatchProgressNode& playedMatch) const {
    if (!playedMatch.completed) return DefeatText(playedMatch);
    const CupMatchProgressNode* next = NextMatch();
    if (!next) return TrophyIsOpenNotClaimed() ? Loc::Get(cup.wonTextKey) : "";
    if (IsSecondLeg(*next)) {
        const CupMatchProgressNode& first = FirstLeg(*next);
        const bool isStillBehind = next->wasPlayed && &playedMatch == &first &&
                                   first.myScore + next->myScore < first.theirScore + next->theirScore;
        return isStillBehind ? DefeatText(*next) : Loc::Get("tournament_info_2");
    }
    const TeamDefinition* opponent = Database::Get<TeamDatabase>().GetTeamById(next->enemyTeamId);
    return Format(Loc::Get("match_next"), MatchTitle(*next), opponent ? opponent->ShortName() : "?");
}

// ---- Progress ----

int CupProgress::MaxStars() const {
    return kMaxStars * int(std::ranges::count(cup.Nodes(), CupNodeType::NormalMode, &CupDefinition::nodeType));
}
int CupProgress::TotalStars() const {
    int total = 0;
    for (const CupProgressNode& node : save.nodes) total += node.open && node.completed ? node.stars : 0;
    return total;
}
bool CupProgress::HasEnoughStars() const { return TotalStars() >= cup.starsToQualify; }

bool CupProgress::CanQualify() const {
    const CupProgressNode* node = QualifyNode();
    return node && node->open && HasEnoughStars();
}
bool CupProgress::IsQualified() const {
    const CupProgressNode* node = QualifyNode();
    return node && node->open && node->completed;
}
bool CupProgress::OpenButCantQualify() const {
    const CupProgressNode* node = QualifyNode();
    return node && node->open && !node->completed;
}

bool CupProgress::IsStageCompleted(CupMatchStage stage) const {
    return std::ranges::all_of(save.matchNodes, [stage](const CupMatchProgressNode& match) {
        return match.stage != stage || (match.open && match.completed);
    });
}
bool CupProgress::IsInPlayoff() const {
    return std::ranges::any_of(save.matchNodes, [](const CupMatchProgressNode& match) {
        return match.stage == CupMatchStage::PlayOff && match.open;
    });
}
bool CupProgress::TrophyIsOpenNotClaimed() const {
    const CupProgressNode* node = TrophyNode();
    return node && node->open && !node->completed;
}
bool CupProgress::TrophyIsClaimed() const {
    const CupProgressNode* node = TrophyNode();
    return node && node->open && node->completed;
}
bool CupProgress::PlayerLostMatch() const {
    return std::ranges::any_of(save.matchNodes, [](const CupMatchProgressNode& match) {
        return match.wasPlayed && match.theirScore >= match.myScore;
    });
}

// ---- Actions ----

void CupProgress::SetPreference(std::string_view key, int value) const {
    World::Get().GetService<Preferences>().SetInt(key, value);
}

void CupProgress::ContinueProgress(int current) {
    for (const CupDefinition& next : cup.Nodes()) {
        CupProgressNode* node = next.previousNode == current ? FindNode(next.id) : nullptr;
        if (node) node->open = true;
    }
}

void CupProgress::SelectTeam(int id, KitType kit, int kitId) {
    const SaveTransaction transaction;
    GameData::SetInt(cup.teamIdSaveKey, id);
    SetCurrentKit(kit, kitId, false);
    CupProgressNode& team = save.nodes.front();
    if (!std::exchange(team.completed, true)) ContinueProgress(team.levelId);
    CreateGroupStage(id);
    if (IsQualified()) {
        ProceedToNextStage();
        save.matchNodes.front().seen = true;  // the player has qualified before, so nothing is new
    }
    SaveProgress();
    ProgressEvents::UpdateAchiev(cup.achievements.enter);
    ProgressEvents::ResetAchiev(cup.achievements.winsInARow);
}

bool CupProgress::CompleteProgress(const CupDefinition& level, int points, bool isWon) {
    CupProgressNode* node = FindNode(level.id);
    if (!node || !node->open) return false;
    if (isWon && node->completed) ProgressEvents::UpdateAchiev(cup.achievements.replay);
    const int stars = level.GetRankByScore(points);
    if (node->completed ? stars <= node->stars : !isWon) return false;

    const SaveTransaction transaction;
    const bool isNew = !std::exchange(node->completed, true);
    GameInfo::Instance().mapUpdate = {
        .careerAnim = true, .oldStars = isNew ? 0 : node->stars, .newStars = stars, .wasQualified = IsQualified()};
    node->stars = stars;
    if (isNew) ContinueProgress(level.id);
    if (TotalStars() == MaxStars()) ProgressEvents::UpdateAchiev(cup.achievements.maxStars);
    if (!IsQualified() && CanQualify()) {
        const_cast<CupProgressNode*>(QualifyNode())->completed = true;
        if (PlayerTeamId() > 0) ProceedToNextStage();
        SetPreference("finished", cup.qualifiedResultType);
        ProgressEvents::UpdateAchiev(cup.achievements.qualified);
    }
    SaveProgress();
    return isNew;
}

// ---- Matches ----

void CupProgress::CreateGroupStage(int team) {
    save.matchNodes.clear();
    const std::vector<int> rivals = GroupOpponentIds(team);
    size_t nextRival = 0;
    for (const CupDefinition& node : cup.Nodes()) {
        const CupMatchStage stage = StageOf(node.nodeType);
        if (stage == CupMatchStage::Unknown) continue;
        const bool isKnown = stage == CupMatchStage::Group && nextRival < rivals.size();
        save.matchNodes.emplace_back(node.id, stage, isKnown ? rivals[nextRival++] : 0);
    }
    SetPreference(cup.MatchLostSaveKey(), 0);
}

/// The opponents of a team in its group, in the order in which it plays them.
std::vector<int> CupProgress::GroupOpponentIds(int team) const {
    const DefaultTeamGroup* group = cup.Groups().GetGroupForTeam(team);
    if (!group) return {};
    std::vector<int> rivals = group->Teams();
    std::erase(rivals, team);
    // Pairing teams by the XOR of their indices results in a round-robin schedule, in which every team plays in every
    // round.
    const auto distance = [group, own = group->TeamIndex(team)](int rival) { return group->TeamIndex(rival) ^ own; };
    if (cup.isGroupPlayedInRounds) std::ranges::sort(rivals, std::greater(), distance);
    return rivals;
}

void CupProgress::ProceedToNextStage() {
    if (cup.HasTwoLegs()) ProceedToPlayoff();
    save.matchNodes.front().open = true;
}

/// The group games of the player's team. In a cup without group matches, the team is assumed to have won all of them.
std::vector<SeasonScheduleGame> CupProgress::GroupGamesOf(int team) const {
    std::vector<SeasonScheduleGame> games;
    if (cup.HasTwoLegs()) {
        for (const int rival : GroupOpponentIds(team)) {
            games.emplace_back(0, team, rival).SetScore(3, 0);
            games.emplace_back(0, rival, team).SetScore(0, 3);
        }
    }
    for (const CupMatchProgressNode& match : save.matchNodes) {
        if (match.stage != CupMatchStage::Group) continue;
        games.emplace_back(0, team, match.enemyTeamId).SetScore(match.myScore, match.theirScore);
    }
    return games;
}

void CupProgress::ProceedToPlayoff() {
    const int team = PlayerTeamId();
    const CupDraw draw = SimulateCup(cup, team, GroupGamesOf(team));
    bool isFirst = true;
    for (CupMatchProgressNode& match : save.matchNodes) {
        if (match.stage != CupMatchStage::PlayOff) continue;
        match.enemyTeamId = draw.OpponentOf(team, RoundOf(match));
        if (std::exchange(isFirst, false)) match.open = true;
    }
    DrawCompleted.Raise(*this, draw);
}

bool CupProgress::CompletesMatch(const CupMatchProgressNode& match, const CupMatchResult& result) const {
    if (result.wonShootout) return *result.wonShootout;
    if (IsSecondLeg(match)) {
        const CupMatchProgressNode& first = FirstLeg(match);
        return first.myScore + result.playerGoals > first.theirScore + result.opponentGoals;
    }
    return result.playerGoals > result.opponentGoals || (cup.HasTwoLegs() && !IsFinal(match));
}

bool CupProgress::RecordMatchResult(int id, const CupMatchResult& result) {
    auto* match = const_cast<CupMatchProgressNode*>(GetMatch(id));
    if (!match || !match->open || match->enemyTeamId == 0) return false;
    const bool wasCompleted = match->completed, completes = CompletesMatch(*match, result);
    // In a tie with two legs, each leg can be replayed until the player has won the tie.
    const bool isTie = cup.HasTwoLegs() && !IsFinal(*match);
    const bool tieIsWon = isTie && (IsSecondLeg(*match) ? wasCompleted : (match + 1)->completed);
    if (tieIsWon || (wasCompleted && !isTie && !completes)) return true;

    const SaveTransaction transaction;
    match->myScore = result.playerGoals;
    match->theirScore = result.opponentGoals;
    match->wasShootout = result.wonShootout.has_value();
    match->wasPlayed = true;
    if (completes && !wasCompleted) {
        match->completed = true;
        ContinueProgress(id);
        if (match->stage == CupMatchStage::Group && GroupStageIsDone() && !IsInPlayoff()) ProceedToPlayoff();
        if (match->stage == CupMatchStage::PlayOff && PlayoffStageIsDone())
            SetPreference("finished", cup.trophyResultType);
    }
    GameInfo::Instance().mapUpdate = {.careerAnim = completes && !wasCompleted, .matchLost = !match->completed};
    if (cup.HasTwoLegs() ? result.playerGoals < result.opponentGoals : !match->completed)
        SetPreference(cup.MatchLostSaveKey(), 1);
    if (!wasCompleted) UpdateAchievements(result, completes);
    if (isTie && !IsSecondLeg(*match)) CompleteTieAfterReplay(*match, *(match + 1));
    SaveProgress();
    return true;
}

void CupProgress::CompleteTieAfterReplay(const CupMatchProgressNode& first, CupMatchProgressNode& second) {
    // Don't count the opponents' extra goal for winning the shoot-out, because the replayed first leg has changed the
    // aggregate score.
    const int theirs = second.theirScore - (second.wasShootout ? 1 : 0);
    if (!second.wasPlayed || first.myScore + second.myScore <= first.theirScore + theirs) return;
    second.theirScore = theirs;
    second.wasShootout = false;
    second.completed = true;
    ContinueProgress(second.levelId);
}

void CupProgress::UpdateAchievements(const CupMatchResult& result, bool isWon) const {
    const CupAchievementIds& achievements = cup.achievements;
    if (isWon) {
        ProgressEvents::UpdateAchiev(achievements.winsInARow);
        if (result.opponentGoals == 0) ProgressEvents::UpdateAchiev(achievements.cleanSheet);
        if (result.wonShootout) ProgressEvents::UpdateAchiev(achievements.shootout);
        if (result.lengthSetting != 1) ProgressEvents::UpdateAchiev(achievements.longMatch);
    } else {
        ProgressEvents::ResetAchiev(achievements.winsInARow);
    }
    if (result.playerGoals >= achievements.manyGoalsThreshold) ProgressEvents::UpdateAchiev(achievements.manyGoals);
}

// ---- The trophy ----

bool CupProgress::ClaimTrophy() {
    if (!TrophyIsOpenNotClaimed()) return false;
    const TrophyDefinition* trophy = Database::Get<TrophyDatabase>().GetTrophyByType(cup.gameType);
    CareerProgress& career = CareerProgress::Instance();
    if (!trophy || !career.Prepare()) return false;
    const SaveTransaction transaction;
    career.AddAndCompleteNode(trophy->careerId);
    save.matchNodes.back().completed = true;
    return SaveProgress();
}

}  // namespace Corvane::KeldarFootball
