#include "game/foundation/saves/TwinFiles.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "game/foundation/basics/Hashes.h"

namespace Corvane::KeldarFootball {

namespace {
Preferences& Store() { return World::Get().Use<Preferences>(); }
int Other(int index) { return index == 0 ? 1 : 0; }
}  // namespace

Core::File TwinFiles::FileOf(int index) const {
    const std::string file = index <= 0 ? name : Format("{0}-{1}", name, index);
    return Core::DataPath() / Format("{0}.save", file);
}

int TwinFiles::CurrentIndex() const {
    return std::clamp(Store().GetInt(indexKey), 0, Core::ProgressSaveMaxBackupCount);
}

bool TwinFiles::Save(std::string_view bytes, const std::function<bool(const Core::File&)>& write) const {
    const int old = CurrentIndex(), next = Other(old);
    if (!write(FileOf(next))) return false;
    const std::string oldHash = Store().GetText(HashKey(old));
    Store().SetInt(indexKey, next);
    Store().SetText(HashKey(next), Utils::Md5Sum(bytes));
    // The old file is written over next time. Without a hash it is sound whichever of its contents is found then.
    Store().Remove(HashKey(old));
    if (Store().Flush()) return true;

    Store().SetInt(indexKey, old);  // as the disk has it, or the next save would write over the only file it knows
    if (!oldHash.empty()) Store().SetText(HashKey(old), oldHash);
    return false;
}

TwinFiles::Outcome TwinFiles::Load(const std::function<Outcome(const Core::File&, std::string&)>& read) const {
    const auto check = [&](int index) {
        std::string bytes;
        const Outcome outcome = read(FileOf(index), bytes);
        const std::string hash = Store().GetText(HashKey(index));
        const bool isOther = outcome == Outcome::Good && !hash.empty() && hash != Utils::Md5Sum(bytes);
        return isOther ? Outcome::Bad : outcome;
    };
    const int current = CurrentIndex(), twin = Other(current);
    const Outcome first = check(current);
    if (first == Outcome::Good || first == Outcome::Unreachable) return first;
    const Outcome second = check(twin);
    if (second == Outcome::Unreachable) return second;
    if (second == Outcome::Good) {
        Store().SetInt(indexKey, twin);
        if (Store().Flush() && first == Outcome::Bad) SetAside(current);
        return second;
    }
    return first == Outcome::Missing ? second : first;
}

void TwinFiles::SetAside() const {
    for (const int index : {0, 1}) SetAside(index);
}

void TwinFiles::SetAside(int index) const {
    const Core::File file = FileOf(index);
    std::error_code error;
    if (!std::filesystem::exists(file, error)) return;
    Core::File aside;
    for (int number = 1; aside.empty() || std::filesystem::exists(aside, error); ++number) {
        aside = file;
        aside += Format(".bad{0}", number);
    }
    std::filesystem::rename(file, aside, error);
    Log::Warning("a damaged save was set aside as " + aside.filename().string());
}

}  // namespace Corvane::KeldarFootball
