#include "game/foundation/saves/GameData.h"

#include "engine/device/Preferences.h"
#include "game/foundation/basics/Hashes.h"
#include "game/foundation/basics/Settings.h"

namespace Corvane::KeldarFootball {

namespace {

Preferences& ProtectedStore() { return World::Get().GetService<Preferences>(); }
std::string HashKeyOf(std::string_view key) { return std::string(key) + "_integrity"; }

/// The integrity hash that is saved with a value. GameData::Hash appends the same salt again, and existing saves depend
/// on this.
std::string IntegrityHashOf(std::string_view value) {
    return GameData::Hash(std::string(value) + Settings::Get().hashSalt);
}
bool Matches(std::string_view key, std::string_view value) {
    const std::string savedHash = ProtectedStore().GetString(HashKeyOf(key));
    return !savedHash.empty() && savedHash == IntegrityHashOf(value);
}

}  // namespace

std::string GameData::Hash(std::string_view raw) { return Utils::Md5Sum(std::string(raw) + Settings::Get().hashSalt); }

bool GameData::GetInt(std::string_view key, int& value) {
    value = ProtectedStore().GetInt(key);
    return Matches(key, std::to_string(value));
}

bool GameData::GetString(std::string_view key, std::string& value) {
    value = ProtectedStore().GetString(key);
    return !value.empty() && Matches(key, value);
}

int GameData::GetIntOr(std::string_view key, int fallback) {
    int value;
    return GetInt(key, value) ? value : fallback;
}

void GameData::SetInt(std::string_view key, int value) {
    ProtectedStore().SetInt(key, value);
    ProtectedStore().SetString(HashKeyOf(key), IntegrityHashOf(std::to_string(value)));
}

void GameData::SetString(std::string_view key, std::string_view value) {
    ProtectedStore().SetString(key, value);
    ProtectedStore().SetString(HashKeyOf(key), IntegrityHashOf(value));
}

bool GameData::HasKey(std::string_view key) { return ProtectedStore().Contains(key); }

bool GameData::RemoveKey(std::string_view key) {
    if (!HasKey(key)) return false;
    ProtectedStore().Remove(key);
    ProtectedStore().Remove(HashKeyOf(key));
    return true;
}

bool GameData::ApplyChanges() { return ProtectedStore().SaveInBackground(); }

}  // namespace Corvane::KeldarFootball
