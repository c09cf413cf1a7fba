#include "game/foundation/saves/CommitWriter.h"

#include "game/foundation/basics/Analytics.h"
#include "game/foundation/saves/SaveTransaction.h"

namespace Corvane::KeldarFootball {

// ---- Saving ----

SaveTransaction::SaveTransaction() { World::Get().GetService<Preferences>().SuspendSaving(); }
SaveTransaction::~SaveTransaction() {
    if (!isOpen) return;
    auto& preferences = World::Get().GetService<Preferences>();
    preferences.ResumeSaving();
    preferences.SaveInBackground();
}

bool SaveTransaction::Commit() {
    auto& preferences = World::Get().GetService<Preferences>();
    if (std::exchange(isOpen, false)) preferences.ResumeSaving();
    return preferences.Save();
}

bool TransactionalStore::SaveChanges() {
    if (!_canWrite) return _isDirty = false;
    _isDirty = true;
    CommitWriter::Instance().RegisterStore(*this);
    return World::Get().GetService<Preferences>().SaveInBackground();
}

// ---- Commits ----

constinit Event<> CommitWriter::CommitSaved;

CommitWriter::CommitWriter(World& world) : preferences(world.GetService<Preferences>()) {
    preferences.SetSaveParticipant(this);
}
CommitWriter::~CommitWriter() { preferences.SetSaveParticipant(nullptr); }

void CommitWriter::RegisterStore(TransactionalStore& store) {
    std::erase_if(stores, [](const auto& each) { return !each; });
    if (std::ranges::find(stores, &store, &Ref<TransactionalStore>::Get) == stores.end()) stores.emplace_back(&store);
}

int CommitWriter::CurrentCommitNumber() const {
    return preferences.GetInt(AlternatingFiles::kCommitNumberPreferenceKey);
}

bool CommitWriter::QueueWrite(const AlternatingFiles& files, std::string_view bytes, bool isReadableByOwnerOnly) {
    if (currentWriter) files.QueueWrite(*currentWriter, bytes, isReadableByOwnerOnly);
    return currentWriter;
}

bool CommitWriter::IsDirty() {
    return std::ranges::any_of(stores, [](const auto& store) { return store && store->IsDirty(); });
}

bool CommitWriter::AddFiles(AtomicFileWriter& writer) {
    preferences.SetInt(AlternatingFiles::kCommitNumberPreferenceKey, CurrentCommitNumber() + 1);
    currentWriter = &writer;
    storesBeingSaved.clear();
    bool isWritten = true;
    for (size_t i = 0; i < stores.size() && isWritten; ++i) {
        TransactionalStore* const store = stores[i];
        if (!store || !store->IsDirty()) continue;
        storesBeingSaved.emplace_back(store);
        store->_isDirty = false;  // before writing, so that later changes mark the store as dirty again
        isWritten = store->WriteContent();
    }
    currentWriter = nullptr;
    return isWritten;
}

void CommitWriter::OnSaveEnded(bool hasSucceeded, const std::optional<AtomicFileWriter::Failure>& failure) {
    for (TransactionalStore* store : storesBeingSaved) {
        if (store && !hasSucceeded) store->_isDirty = true;
    }
    if (hasSucceeded && !storesBeingSaved.empty()) CommitSaved.Raise();
    if (!failure) return;
    const Core::SaveResponse response = Core::ConvertSystemError(failure->errorCode);
    AnalyticsController::LogFiles(AnalyticsFiles::SaveFail, EnumName(response), false);
    Core::SaveResponseEvent.Raise(failure->file, int(response));
}

}  // namespace Corvane::KeldarFootball
