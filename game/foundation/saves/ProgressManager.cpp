#include "game/foundation/saves/ProgressManager.h"

#include <nlohmann/json.hpp>

#include "game/foundation/basics/Analytics.h"
#include "game/foundation/saves/TwinFiles.h"

namespace Corvane::KeldarFootball {

using LoadResponse = Core::LoadResponse;

void BaseCareerProgressItem::Describe(Type<BaseCareerProgressItem>& type) {
    type.Field("levelId", &BaseCareerProgressItem::levelId);
    type.Field("open", &BaseCareerProgressItem::open);
    type.Field("completed", &BaseCareerProgressItem::completed);
    type.Field("seen", &BaseCareerProgressItem::seen);
    type.Field("wasPlayed", &BaseCareerProgressItem::wasPlayed);
}

Core::File IGameModeProgressNoKit::SaveFile(int index) const {
    return TwinFiles(SaveFileName(), ProgressIndexKey()).FileOf(index);
}
int IGameModeProgressNoKit::CurrentIndex() const {
    return TwinFiles(SaveFileName(), ProgressIndexKey()).CurrentIndex();
}

bool IGameModeProgressNoKit::HasLoadError() const {
    return _lastLoadResponse != LoadResponse::None && _lastLoadResponse != LoadResponse::OK &&
           _lastLoadResponse != LoadResponse::FileDoesNotExist;
}

bool IGameModeProgressNoKit::SaveProgress(const Json& what) {
    if (!_mayWrite) return _isDirty = false;  // a file that could not be read may still hold everything
    _isDirty = true;
    const std::string encoded = Core::Encode(what);
    const TwinFiles files(SaveFileName(), ProgressIndexKey());
    Core::SaveResponse response = Core::SaveResponse::ExIO;
    const bool isSaved = files.Save(encoded, [&](const Core::File& file) {
        response = Core::Write(file, encoded);
        return response == Core::SaveResponse::OK;
    });
    _isDirty = !isSaved;
    if (!isSaved) {
        if (response == Core::SaveResponse::OK) response = Core::SaveResponse::ExIO;
        AnalyticsController::LogFiles(AnalyticsFiles::SaveFail, EnumName(response), false);
        Core::SaveResponseEvent.Raise(SaveFile(1 - files.CurrentIndex()), int(response));
    }
    return isSaved;
}

bool IGameModeProgressNoKit::Read(Json& document, bool force, bool oldFormat) {
    _lastLoadResponse = LoadResponse::OK;
    if (_loaded && !force) return false;
    _loaded = false;
    if (oldFormat) {  // there were no releases that wrote it; the files stay as they are
        _lastLoadResponse = LoadResponse::ExNotSupported;
        return false;
    }

    const TwinFiles files(SaveFileName(), ProgressIndexKey());
    const Core::File first = files.FileOf(files.CurrentIndex());
    std::optional<LoadResponse> problem;  // the first one, which is what gets reported
    const auto outcome = files.Load([&](const Core::File& file, std::string& encoded) {
        LoadResponse response = Core::Read(file, encoded);
        if (response == LoadResponse::OK) response = Core::Decode(encoded, document);
        if (response == LoadResponse::OK && !document.is_object()) response = LoadResponse::ExSerialization;
        if (response == LoadResponse::OK) return TwinFiles::Outcome::Good;
        if (!problem) problem = response;
        if (response == LoadResponse::FileDoesNotExist) return TwinFiles::Outcome::Missing;
        const bool isUnreachable = response == LoadResponse::ExIO || response == LoadResponse::ExUnauthorizedAccess;
        return isUnreachable ? TwinFiles::Outcome::Unreachable : TwinFiles::Outcome::Bad;
    });

    _mayWrite = outcome != TwinFiles::Outcome::Unreachable;
    if (outcome == TwinFiles::Outcome::Good) {
        if (problem && *problem != LoadResponse::FileDoesNotExist) {
            AnalyticsController::LogFiles(AnalyticsFiles::LoadFail, EnumName(*problem), true);
        }
        return _loaded = true;
    }
    const LoadResponse response = problem.value_or(LoadResponse::ExSerialization);
    if (response != LoadResponse::FileDoesNotExist || outcome == TwinFiles::Outcome::Bad) {
        AnalyticsController::LogFiles(AnalyticsFiles::LoadFail, EnumName(response), false);
        Core::LoadResponseEvent.Raise(first, int(response));
    }
    // Nothing is left to lose: callers start afresh.
    _lastLoadResponse = _mayWrite ? LoadResponse::FileDoesNotExist : response;
    if (outcome == TwinFiles::Outcome::Bad) files.SetAside();
    return false;
}

bool ProgressManager::HasDirty() const {
    return std::ranges::any_of(stores, [](const Store& s) { return s.store->IsDirty(); });
}

bool ProgressManager::SaveDirty() {
    for (size_t i = 0; i < stores.size(); ++i) {
        if (stores[i].store->IsDirty() && !stores[i].store->SaveProgress()) return false;
    }
    return true;
}

}  // namespace Corvane::KeldarFootball
