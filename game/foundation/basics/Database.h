#pragma once

#include <typeinfo>

#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The game's static data, such as teams and stadiums. Each database is a content document. To register a database,
/// specialize DatabaseName for its type:
///
///     template <> inline constexpr std::string_view DatabaseName<TeamDatabase> = "teams_cartoon";
///     const TeamDatabase& teams = Database::Get<TeamDatabase>();
///
/// If several databases have the same type, pass the name to Get or Find instead.
template <class T>
inline constexpr std::string_view DatabaseName{};

class Database {
public:
    explicit Database(World& world);
    ~Database();

    /// The database of type T, or nullptr if its document is missing or has a different type. Loaded on first use, and
    /// then cached.
    template <class T>
    static const T* Find(std::string_view name = DatabaseName<T>) {
        const auto read = [](Content& content, std::string_view address) -> std::shared_ptr<const void> {
            return content.Read<T>(address);
        };
        return static_cast<const T*>(Find(name, typeid(T), read));
    }
    /// Like Find, but ends the program with an error if the database is missing.
    template <class T>
    static const T& Get(std::string_view name = DatabaseName<T>) {
        const T* database = Find<T>(name);
        if (!database) FailOnMissingDatabase(name);
        return *database;
    }

private:
    using ReadFunction = std::shared_ptr<const void> (*)(Content& content, std::string_view address);
    static const void* Find(std::string_view name, const std::type_info& type, ReadFunction read);
    [[noreturn]] static void FailOnMissingDatabase(std::string_view name);

    struct LoadedDatabase {
        std::shared_ptr<const void> data;
        const std::type_info* type = nullptr;
    };
    Content& content;
    std::map<std::string, LoadedDatabase, std::less<>> loadedDatabases;
};

struct BaseDatabaseDefinition {
    static void Describe(Type<BaseDatabaseDefinition>& type) {
        type.Fields<&BaseDatabaseDefinition::name, &BaseDatabaseDefinition::id>();
    }
    std::string name;
    int id = 0;

    int Id() const { return id; }
    const std::string& Name() const { return name; }
};

/// A database whose entries have ids.
template <class T>
struct BaseLevelDatabase {
    static void Describe(Type<BaseLevelDatabase>& type) { type.Field("levels", &BaseLevelDatabase::levels); }
    std::vector<T> levels;

    int Size() const { return int(levels.size()); }
    const std::vector<T>& AllLevels() const { return levels; }
    /// The first entry with this id, or nullptr.
    const T* GetLevelDataById(int id) const {
        const auto found = std::ranges::find(levels, id, &T::id);
        return found == levels.end() ? nullptr : &*found;
    }
};

}  // namespace Corvane::KeldarFootball
