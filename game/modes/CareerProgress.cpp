#include "game/modes/CareerProgress.h"

#include "game/catalogue/modes/DailyChallengeDatabase.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kFirstNode = 1;
constexpr int kOldestVersion = 3;  // older saves can't be migrated, because their map was entirely different

const std::vector<CareerDefinition>& AllNodes() { return Database::Get<CareerDatabase>().AllLevels(); }

}  // namespace

void CareerProgressSave::Describe(Type<CareerProgressSave>& type) {
    type.Fields<&CareerProgressSave::progress, &CareerProgressSave::kitType, &CareerProgressSave::alternativeKitId,
                &CareerProgressSave::version>();
}

// ---- Save file ----

bool CareerProgress::Prepare() {
    if (LoadProgress()) {
        if (!WasUpdated()) return true;
        Migrate();
    } else if (LastLoadResponse() == Core::LoadResponse::FileDoesNotExist) {
        Create();
    } else {
        return false;
    }
    SaveTransaction transaction;
    GameData::SetInt(Core::SelectedCareerTeamIDKey, Core::RealCareerDefaultTeamID);
    GameData::SetInt(Core::CareerVersionKey, CurrentVersion());
    SaveProgress();
    return true;
}

bool CareerProgress::SaveProgress() { return save && IGameModeProgress::SaveProgress(*save); }

bool CareerProgress::ReadProgress(bool force) {
    const bool isNew = !save;
    if (isNew) save.emplace();
    const bool isLoaded = IGameModeProgress::ReadProgress(*save, force);
    if (isNew && !isLoaded) save.reset();
    return isLoaded;
}

bool CareerProgress::IsSaveValid() const {
    const auto isNode = [](const auto& entry) { return entry.first > 0; };
    return std::ranges::all_of(save->progress, isNode) && save->alternativeKitId >= 0 && save->version >= 0;
}

void CareerProgress::Create() {
    save.emplace().version = CurrentVersion();
    for (const CareerDefinition& node : AllNodes()) {
        if (node.IsUsed()) save->progress[node.id].open = node.id == kFirstNode;
    }
    _loaded = true;  // prevents a later LoadProgress from reading the old file
}

// ---- Migration from earlier releases ----

void CareerProgress::Migrate() {
    if (LastTrophyIsClaimed()) {
        CompleteNodesUpdate();
    } else if (Version() < kOldestVersion) {
        Create();
    } else {
        PartialNodesUpdate();
    }
    save->version = CurrentVersion();
}

void CareerProgress::CompleteNodesUpdate() {
    for (const CareerDefinition& node : AllNodes()) SetNodeState(node.id, true, true);
}

void CareerProgress::PartialNodesUpdate() {
    const auto& nodes = AllNodes();
    int lastOpen = 0, lastCompleted = 0;
    for (int i = 0; i < int(nodes.size()); ++i) {
        const CareerProgressNode* node = GetProgressById(nodes[size_t(i)].id);
        if (node && node->open) lastOpen = i;
        if (node && node->completed) lastCompleted = i;
    }
    const int frontier = lastOpen == lastCompleted ? lastOpen + 1 : lastOpen;
    for (int i = 0; i < int(nodes.size()); ++i) SetNodeState(nodes[size_t(i)].id, i <= frontier, i < frontier);
}

void CareerProgress::SetNodeState(int careerId, bool isOpen, bool isCompleted) {
    CareerProgressNode& node = save->progress[careerId];
    if (node.open == isOpen && node.completed == isCompleted) return;
    node.open = isOpen;
    node.completed = isCompleted;
    node.seen = false;
}

// ---- Nodes ----

const CareerProgressNode* CareerProgress::GetProgressById(int careerId) const {
    return save ? save->progress.Find(careerId) : nullptr;
}
CareerProgressNode* CareerProgress::GetProgressById(int careerId) {
    return save ? save->progress.Find(careerId) : nullptr;
}

bool CareerProgress::IsCompleted(int careerId) const {
    const CareerProgressNode* node = GetProgressById(careerId);
    return node && node->open && node->completed;
}

bool CareerProgress::LoadForNodeChange(int careerId) { return careerId > 0 && (save || Prepare()); }

void CareerProgress::SetProgress(int careerId, const CareerProgressNode& node) {
    if (!LoadForNodeChange(careerId)) return;
    if (CareerProgressNode* existing = GetProgressById(careerId)) {
        existing->completed = node.completed;
    } else {
        save->progress[careerId] = node;
    }
}

bool CareerProgress::IsSpecialModeOpen(SpecialMode mode) const {
    if (mode == SpecialMode::None) return false;
    const auto* definition = Database::Get<DailyChallengeDatabase>().GetSpecialModeByType(mode);
    const CareerProgressNode* node = definition ? GetProgressById(definition->uniqueID) : nullptr;
    return node && node->open;
}

bool CareerProgress::AddAndCompleteNode(int careerId) {
    if (!LoadForNodeChange(careerId)) return false;
    const CareerProgressNode* node = GetProgressById(careerId);
    if (node && (!node->open || node->completed)) return false;
    SetNodeState(careerId, true, true);
    SaveProgress();
    return true;
}

std::vector<int> CareerProgress::ContinueProgress(int currentNodeId) {
    std::vector<int> opened;
    for (const CareerDefinition& definition : AllNodes()) {
        CareerProgressNode* node = GetProgressById(definition.id);
        if (!node || node->open || definition.id == currentNodeId) continue;
        const auto isKnown = [&](int id) { return GetProgressById(id) != nullptr; };
        const auto isDone = [&](int id) { return !isKnown(id) || IsCompleted(id); };
        const auto& previous = definition.previousNodes;
        if (std::ranges::none_of(previous, isKnown) || !std::ranges::all_of(previous, isDone)) continue;
        node->open = true;
        opened.push_back(definition.id);
    }
    return opened;
}

bool CareerProgress::GetStats(int& total, int& completed) const {
    total = completed = 0;
    for (const CareerDefinition& node : AllNodes()) {
        if (node.type != CareerNodeType::Pratcise || node.id <= 0) continue;
        ++total;
        completed += IsCompleted(node.id);
    }
    return total > 0 && completed == total;
}

bool CareerProgress::IsTrophyClaimed(int trophyId) const {
    const TrophyDefinition* trophy = Database::Get<TrophyDatabase>().GetTrophyById(trophyId);
    const CareerProgressNode* node = trophy && trophy->careerId > 0 ? GetProgressById(trophy->careerId) : nullptr;
    return node && node->completed;
}

// ---- The kit ----

void CareerProgress::SetCurrentKit(KitType type, int kitId, bool doSave) {
    if (!save) return;
    save->kitType = type;
    save->alternativeKitId = std::max(kitId, 0);
    if (doSave) SaveProgress();
}

void CareerProgress::GetCurrentKit(KitType& type, int& kitId) const {
    type = save ? save->kitType : KitType::Home;
    kitId = save ? save->alternativeKitId : 0;
}

}  // namespace Corvane::KeldarFootball
