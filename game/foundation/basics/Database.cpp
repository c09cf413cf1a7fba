#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

Database::Database(World& world) : content(world.GetService<Content>()) {}
Database::~Database() = default;

const void* Database::Find(std::string_view name, const std::type_info& type, ReadContent read) {
    auto& database = World::Get().GetService<Database>();
    Entry& entry = database.loaded[std::string(name)];
    if (!entry.content) entry = {read(database.content, "databases/" + std::string(name)), &type};
    return *entry.type == type ? entry.content.get() : nullptr;
}

void Database::FailMissing(std::string_view name) {
    Fail("content/databases/" + std::string(name) + ".json is missing or has a different type");
}

}  // namespace Corvane::KeldarFootball
