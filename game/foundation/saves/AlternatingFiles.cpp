#include "game/foundation/saves/AlternatingFiles.h"

#include <nlohmann/json.hpp>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "game/foundation/basics/Hashes.h"

namespace Corvane::KeldarFootball {

using LoadResponse = Core::LoadResponse;

namespace {

Preferences& PreferenceStore() { return World::Get().GetService<Preferences>(); }
int OtherIndex(int index) { return index == 0 ? 1 : 0; }

AlternatingFiles::FileStatus FileStatusOf(LoadResponse response) {
    switch (response) {
        case LoadResponse::OK:
            return AlternatingFiles::FileStatus::Valid;
        case LoadResponse::FileDoesNotExist:
            return AlternatingFiles::FileStatus::Missing;
        case LoadResponse::ExIO:
        case LoadResponse::ExUnauthorizedAccess:
            return AlternatingFiles::FileStatus::Unreadable;
        default:
            return AlternatingFiles::FileStatus::Invalid;
    }
}

}  // namespace

int AlternatingFiles::ReadCommitNumber(const Json& document) {
    const auto number = document.find(kCommitNumberJsonKey);
    const bool isNumber = number != document.end() && number->is_number_integer();
    return isNumber && std::in_range<int>(number->get<int64_t>()) ? number->get<int>() : 0;
}

Core::File AlternatingFiles::FilePath(int index) const {
    const std::string file = index <= 0 ? name : Format("{0}-{1}", name, index);
    return Core::DataPath() / Format("{0}.save", file);
}

int AlternatingFiles::CurrentFileIndex() const {
    return std::clamp(PreferenceStore().GetInt(indexKey), 0, Core::ProgressSaveMaxBackupCount);
}

void AlternatingFiles::QueueWrite(AtomicFileWriter& writer, std::string_view bytes, bool isReadableByOwnerOnly) const {
    const int oldIndex = CurrentFileIndex(), newIndex = OtherIndex(oldIndex);
    writer.AddFile(FilePath(newIndex), bytes, isReadableByOwnerOnly);
    PreferenceStore().SetInt(indexKey, newIndex);
    PreferenceStore().SetString(HashKey(newIndex), Utils::Md5Sum(bytes));
    // Remove the hash of the old file, because the next save overwrites that file. If that save were interrupted, an
    // outdated hash would make the file look corrupt.
    PreferenceStore().Remove(HashKey(oldIndex));
}

AlternatingFiles::FileReadResult AlternatingFiles::ReadAndParse(int index, const ContentParser& parse) const {
    std::string bytes;
    int commit = 0;
    LoadResponse response = Core::Read(FilePath(index), bytes);
    if (response == LoadResponse::OK) {
        const std::string hash = PreferenceStore().GetString(HashKey(index));
        const bool isModified = !hash.empty() && hash != Utils::Md5Sum(bytes);
        response = isModified ? LoadResponse::ExSerialization : parse(bytes, commit);
    }
    return {FileStatusOf(response), response, commit};
}

AlternatingFiles::FileStatus AlternatingFiles::Load(const ContentParser& parse,
                                                    std::optional<LoadResponse>& firstError) const {
    for (const int index : {0, 1}) PreferenceStore().WaitForSave(FilePath(index));
    int current = CurrentFileIndex();
    if (!PreferenceStore().Contains(indexKey)) {  // the preferences were lost, or nothing was ever saved
        for (const int index : {0, 1}) {
            std::string bytes;
            const LoadResponse response = Core::Read(FilePath(index), bytes);
            if (FileStatusOf(response) != FileStatus::Unreadable) continue;
            firstError = response;  // this file might be the newer one
            return FileStatus::Unreadable;
        }
        const FileReadResult first = ReadAndParse(0, parse), second = ReadAndParse(1, parse);
        const bool isSecondNewer = first.status != FileStatus::Valid || second.commitNumber > first.commitNumber;
        if (second.status == FileStatus::Valid && isSecondNewer) current = 1;
    }

    FileReadResult found = ReadAndParse(current, parse);
    if (found.response != LoadResponse::OK) firstError = found.response;
    if (found.status == FileStatus::Invalid || found.status == FileStatus::Missing) {
        const FileReadResult other = ReadAndParse(OtherIndex(current), parse);
        if (other.status == FileStatus::Valid && found.status == FileStatus::Invalid) Quarantine(FilePath(current));
        if (other.status == FileStatus::Valid) current = OtherIndex(current);
        if (other.status != FileStatus::Missing) found = other;
    }
    if (found.status == FileStatus::Valid) {
        PreferenceStore().SetInt(indexKey, current);
        PreferenceStore().SetInt(kCommitNumberPreferenceKey,
                                 std::max(PreferenceStore().GetInt(kCommitNumberPreferenceKey), found.commitNumber));
    }
    return found.status;
}

void AlternatingFiles::Quarantine() const {
    for (const int index : {0, 1}) Quarantine(FilePath(index));
}

void AlternatingFiles::Quarantine(const Core::File& file) {
    std::error_code error;
    if (!std::filesystem::exists(file, error)) return;
    Core::File newName;
    for (int number = 1; newName.empty() || std::filesystem::exists(newName, error); ++number) {
        newName = file;
        newName += Format(".bad{0}", number);
    }
    std::filesystem::rename(file, newName, error);
    Log::Warning("damaged save file renamed to " + newName.filename().string());
}

}  // namespace Corvane::KeldarFootball
