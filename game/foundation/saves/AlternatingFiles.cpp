#include "game/foundation/saves/AlternatingFiles.h"

#include <nlohmann/json.hpp>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "game/foundation/basics/Hashes.h"

namespace Corvane::KeldarFootball {

using LoadResponse = Core::LoadResponse;

namespace {

Preferences& Store() { return World::Get().Use<Preferences>(); }
int Other(int index) { return index == 0 ? 1 : 0; }

AlternatingFiles::Outcome OutcomeOf(LoadResponse response) {
    switch (response) {
        case LoadResponse::OK:
            return AlternatingFiles::Outcome::Good;
        case LoadResponse::FileDoesNotExist:
            return AlternatingFiles::Outcome::Missing;
        case LoadResponse::ExIO:
        case LoadResponse::ExUnauthorizedAccess:
            return AlternatingFiles::Outcome::Unreachable;
        default:
            return AlternatingFiles::Outcome::Bad;
    }
}

}  // namespace

int AlternatingFiles::CommitOf(const Json& document) {
    const auto number = document.find(CommitMember);
    const bool isNumber = number != document.end() && number->is_number_integer();
    return isNumber && std::in_range<int>(number->get<int64_t>()) ? number->get<int>() : 0;
}

Core::File AlternatingFiles::FileOf(int index) const {
    const std::string file = index <= 0 ? name : Format("{0}-{1}", name, index);
    return Core::DataPath() / Format("{0}.save", file);
}

int AlternatingFiles::CurrentIndex() const {
    return std::clamp(Store().GetInt(indexKey), 0, Core::ProgressSaveMaxBackupCount);
}

void AlternatingFiles::Write(SafeWrites& files, std::string_view bytes, bool isPrivate) const {
    const int old = CurrentIndex(), next = Other(old);
    files.Add(FileOf(next), bytes, isPrivate);
    Store().SetInt(indexKey, next);
    Store().SetText(HashKey(next), Utils::Md5Sum(bytes));
    // The next save overwrites the old file. Without a hash, either content is accepted if that save is interrupted.
    Store().Remove(HashKey(old));
}

AlternatingFiles::Look AlternatingFiles::LookAt(int index, const Take& take) const {
    std::string bytes;
    int commit = 0;
    LoadResponse response = Core::Read(FileOf(index), bytes);
    if (response == LoadResponse::OK) {
        const std::string hash = Store().GetText(HashKey(index));
        const bool isOther = !hash.empty() && hash != Utils::Md5Sum(bytes);
        response = isOther ? LoadResponse::ExSerialization : take(bytes, commit);
    }
    return {OutcomeOf(response), response, commit};
}

AlternatingFiles::Outcome AlternatingFiles::Load(const Take& take, std::optional<LoadResponse>& problem) const {
    for (const int index : {0, 1}) Store().WaitForSave(FileOf(index));
    int current = CurrentIndex();
    if (!Store().Has(indexKey)) {  // the preferences were lost, or nothing was ever saved
        for (const int index : {0, 1}) {
            std::string bytes;
            const LoadResponse response = Core::Read(FileOf(index), bytes);
            if (OutcomeOf(response) != Outcome::Unreachable) continue;
            problem = response;  // this file might be the newer one
            return Outcome::Unreachable;
        }
        const Look first = LookAt(0, take), second = LookAt(1, take);
        const bool isNewer = first.outcome != Outcome::Good || second.commit > first.commit;
        if (second.outcome == Outcome::Good && isNewer) current = 1;
    }

    Look found = LookAt(current, take);
    if (found.response != LoadResponse::OK) problem = found.response;
    if (found.outcome == Outcome::Bad || found.outcome == Outcome::Missing) {
        const Look twin = LookAt(Other(current), take);
        if (twin.outcome == Outcome::Good && found.outcome == Outcome::Bad) SetAside(FileOf(current));
        if (twin.outcome == Outcome::Good) current = Other(current);
        if (twin.outcome != Outcome::Missing) found = twin;
    }
    if (found.outcome == Outcome::Good) {
        Store().SetInt(indexKey, current);
        Store().SetInt(CommitKey, std::max(Store().GetInt(CommitKey), found.commit));
    }
    return found.outcome;
}

void AlternatingFiles::SetAside() const {
    for (const int index : {0, 1}) SetAside(FileOf(index));
}

void AlternatingFiles::SetAside(const Core::File& file) {
    std::error_code error;
    if (!std::filesystem::exists(file, error)) return;
    Core::File aside;
    for (int number = 1; aside.empty() || std::filesystem::exists(aside, error); ++number) {
        aside = file;
        aside += Format(".bad{0}", number);
    }
    std::filesystem::rename(file, aside, error);
    Log::Warning("a damaged file was set aside as " + aside.filename().string());
}

}  // namespace Corvane::KeldarFootball
