#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

Database::Database(World& world) : content(world.GetService<Content>()) {}
Database::~Database() = default;

const void* Database::Find(std::string_view name, const std::type_info& type, ReadFunction read) {
    auto& database = World::Get().GetService<Database>();
    LoadedDatabase& entry = database.loadedDatabases[std::string(name)];
    if (!entry.data) entry = {read(database.content, "databases/" + std::string(name)), &type};
    return *entry.type == type ? entry.data.get() : nullptr;
}

void Database::FailOnMissingDatabase(std::string_view name) {
    Fail("content/databases/" + std::string(name) + ".json is missing or has a different type");
}

}  // namespace Corvane::KeldarFootball
