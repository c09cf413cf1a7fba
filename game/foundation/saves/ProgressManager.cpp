#include "game/foundation/saves/ProgressManager.h"

#include <nlohmann/json.hpp>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/foundation/basics/Analytics.h"

namespace Corvane::KeldarFootball {

using LoadResponse = Core::LoadResponse;

void BaseCareerProgressItem::Describe(Type<BaseCareerProgressItem>& type) {
    type.Fields<&BaseCareerProgressItem::levelId, &BaseCareerProgressItem::open, &BaseCareerProgressItem::completed,
                &BaseCareerProgressItem::seen, &BaseCareerProgressItem::wasPlayed>();
}

Core::File IGameModeProgressNoKit::SaveFile(int index) const {
    return AlternatingFiles(SaveFileName(), ProgressIndexKey()).FilePath(index);
}
int IGameModeProgressNoKit::CurrentIndex() const {
    return AlternatingFiles(SaveFileName(), ProgressIndexKey()).CurrentFileIndex();
}

bool IGameModeProgressNoKit::HasLoadError() const {
    return _lastLoadResponse != LoadResponse::None && _lastLoadResponse != LoadResponse::OK &&
           _lastLoadResponse != LoadResponse::FileDoesNotExist;
}

// ---- Saving ----

bool IGameModeProgressNoKit::WriteContent() {
    isBeingWritten = true;
    const bool isWritten = SaveProgress();
    isBeingWritten = false;
    return isWritten;
}

bool IGameModeProgressNoKit::AddToCommit(Json& document) {
    CommitWriter& commits = CommitWriter::Instance();
    document[AlternatingFiles::kCommitNumberJsonKey] = commits.CurrentCommitNumber();
    return commits.QueueWrite({SaveFileName(), ProgressIndexKey()}, Core::Encode(document));
}

// ---- Loading ----

bool IGameModeProgressNoKit::Read(const std::function<bool(const Json&)>& parse, bool force, bool isOldFormat) {
    _lastLoadResponse = LoadResponse::OK;
    if (_loaded && !force) return false;
    _loaded = false;
    if (isOldFormat) {  // no release ever wrote this format, so the files are left unchanged
        _lastLoadResponse = LoadResponse::ExNotSupported;
        return false;
    }

    const AlternatingFiles files(SaveFileName(), ProgressIndexKey());
    const Core::File currentFile = files.FilePath(files.CurrentFileIndex());
    std::optional<LoadResponse> problem;  // the first error, which is reported
    const auto outcome = files.Load(
        [&](std::string_view encoded, int& commit) {
            Json document;
            const LoadResponse response = Core::Decode(encoded, document);
            if (response != LoadResponse::OK) return response;
            if (!document.is_object()) return LoadResponse::ExSerialization;
            commit = AlternatingFiles::ReadCommitNumber(document);
            if (commit > newestAllowedCommitNumber || !parse(document)) return LoadResponse::ExArgumentOutOfRange;
            loadedCommitNumber = commit;
            return LoadResponse::OK;
        },
        problem);

    _canWrite = outcome != AlternatingFiles::FileStatus::Unreadable;
    if (outcome == AlternatingFiles::FileStatus::Valid) {
        if (problem && *problem != LoadResponse::FileDoesNotExist) {
            AnalyticsController::LogFiles(AnalyticsFiles::LoadFail, EnumName(*problem), true);
        }
        return _loaded = true;
    }
    const LoadResponse response = problem.value_or(LoadResponse::ExSerialization);
    if (response != LoadResponse::FileDoesNotExist || outcome == AlternatingFiles::FileStatus::Invalid) {
        AnalyticsController::LogFiles(AnalyticsFiles::LoadFail, EnumName(response), false);
        Core::LoadResponseEvent.Raise(currentFile, int(response));
    }
    // Report corrupt files as missing, so that callers start from scratch. After a disk error, the files may still be
    // intact, so report the error instead.
    _lastLoadResponse = _canWrite ? LoadResponse::FileDoesNotExist : response;
    if (outcome == AlternatingFiles::FileStatus::Invalid) files.Quarantine();
    return false;
}

bool IGameModeProgressNoKit::LoadConsistentPair(IGameModeProgressNoKit& firstStore, IGameModeProgressNoKit& secondStore,
                                                const std::function<bool()>& areConsistent) {
    if (firstStore._loaded && secondStore._loaded) return true;
    bool isLoaded = firstStore.ReloadProgress() && secondStore.ReloadProgress();
    while (isLoaded && (firstStore.loadedCommitNumber != secondStore.loadedCommitNumber || !areConsistent())) {
        const bool areSameCommit = firstStore.loadedCommitNumber == secondStore.loadedCommitNumber;
        const int newest = std::min(firstStore.loadedCommitNumber, secondStore.loadedCommitNumber) - areSameCommit;
        for (IGameModeProgressNoKit* store : {&firstStore, &secondStore}) {
            store->newestAllowedCommitNumber = newest;
            isLoaded = isLoaded && (store->loadedCommitNumber <= newest || store->ReloadProgress());
        }
    }
    firstStore.newestAllowedCommitNumber = secondStore.newestAllowedCommitNumber = kAnyCommit;
    return isLoaded;
}

void IGameModeProgressNoKit::LogProblems(const JsonReadContext& context) {
    if (context.errors.empty()) return;
    Log::Warning(
        Format("{0} (number of problems in this save: {1})", context.errors.front(), int(context.errors.size())));
}

// ---- ProgressManager ----

ProgressManager::ProgressManager(World&) {}
ProgressManager::~ProgressManager() = default;

IGameModeProgressNoKit* ProgressManager::Find(std::type_index type, std::string_view name) const {
    const auto found =
        std::ranges::find_if(stores, [&](const RegisteredStore& s) { return s.type == type && s.name == name; });
    return found == stores.end() ? nullptr : found->store.get();
}

void ProgressManager::Add(std::type_index type, std::string_view name, IGameModeProgressNoKit* store) {
    stores.push_back({type, std::string(name), std::unique_ptr<IGameModeProgressNoKit>(store)});
    store->SetProgressManager(this);
    CommitWriter::Instance().RegisterStore(*store);
}

bool ProgressManager::HasDirty() const {
    return std::ranges::any_of(stores, [](const RegisteredStore& s) { return s.store->IsDirty(); });
}

bool ProgressManager::SaveDirty() { return World::Get().GetService<Preferences>().Save(); }

}  // namespace Corvane::KeldarFootball
