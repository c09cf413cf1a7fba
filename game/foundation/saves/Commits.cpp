#include "game/foundation/saves/Commits.h"

#include "game/foundation/basics/Analytics.h"
#include "game/foundation/saves/SaveTransaction.h"

namespace Corvane::KeldarFootball {

// ---- Saving ----

SaveTransaction::SaveTransaction() { World::Get().Use<Preferences>().Hold(); }
SaveTransaction::~SaveTransaction() {
    if (!isOpen) return;
    auto& preferences = World::Get().Use<Preferences>();
    preferences.Release();
    preferences.Save();
}

bool SaveTransaction::Commit() {
    auto& preferences = World::Get().Use<Preferences>();
    if (std::exchange(isOpen, false)) preferences.Release();
    return preferences.Flush();
}

bool CommittedStore::SaveChanges() {
    if (!_mayWrite) return _isDirty = false;
    _isDirty = true;
    Commits::Instance().Join(*this);
    return World::Get().Use<Preferences>().Save();
}

// ---- Commits ----

constinit Event<> Commits::Saved;

Commits::Commits(World& world) : preferences(world.Use<Preferences>()) { preferences.SetCompanion(this); }
Commits::~Commits() { preferences.SetCompanion(nullptr); }

void Commits::Join(CommittedStore& store) {
    std::erase_if(stores, [](const auto& each) { return !each; });
    if (std::ranges::find(stores, &store, &Ref<CommittedStore>::Get) == stores.end()) stores.emplace_back(&store);
}

int Commits::Number() const { return preferences.GetInt(AlternatingFiles::CommitKey); }

bool Commits::Add(const AlternatingFiles& files, std::string_view bytes, bool isPrivate) {
    if (writes) files.Write(*writes, bytes, isPrivate);
    return writes;
}

bool Commits::IsDirty() {
    return std::ranges::any_of(stores, [](const auto& store) { return store && store->IsDirty(); });
}

bool Commits::Write(SafeWrites& files) {
    preferences.SetInt(AlternatingFiles::CommitKey, Number() + 1);
    writes = &files;
    written.clear();
    bool isWritten = true;
    for (size_t i = 0; i < stores.size() && isWritten; ++i) {
        CommittedStore* const store = stores[i];
        if (!store || !store->IsDirty()) continue;
        written.emplace_back(store);
        store->_isDirty = false;  // before writing, so that later changes mark the store again
        isWritten = store->WriteContent();
    }
    writes = nullptr;
    return isWritten;
}

void Commits::OnFlushEnded(bool isOnDisk, const std::optional<SafeWrites::Failure>& problem) {
    for (CommittedStore* store : written) {
        if (store && !isOnDisk) store->_isDirty = true;
    }
    if (isOnDisk && !written.empty()) Saved.Raise();
    if (!problem) return;
    const Core::SaveResponse response = Core::ResponseTo(problem->error);
    AnalyticsController::LogFiles(AnalyticsFiles::SaveFail, EnumName(response), false);
    Core::SaveResponseEvent.Raise(problem->file, int(response));
}

}  // namespace Corvane::KeldarFootball
