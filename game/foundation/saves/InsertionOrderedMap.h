#pragma once

#include "engine/base/Text.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A map with integer keys that preserves the insertion order, both in memory and in saved documents.
template <class V>
class InsertionOrderedMap {
public:
    using Entry = std::pair<int, V>;

    V* Find(int key) {
        const auto found = std::ranges::find(entries, key, &Entry::first);
        return found == entries.end() ? nullptr : &found->second;
    }
    const V* Find(int key) const { return const_cast<InsertionOrderedMap&>(*this).Find(key); }
    /// The value for `key`. If the key is new, appends a default value.
    V& operator[](int key) {
        V* found = Find(key);
        return found ? *found : entries.emplace_back(key, V()).second;
    }
    bool Remove(int key) {
        return std::erase_if(entries, [key](const Entry& entry) { return entry.first == key; }) > 0;
    }
    void Clear() { entries.clear(); }

    size_t Size() const { return entries.size(); }
    bool IsEmpty() const { return entries.empty(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    std::vector<Entry> entries;
};

}  // namespace Corvane::KeldarFootball

namespace Corvane::Engine {

template <class V>
struct Codec<KeldarFootball::InsertionOrderedMap<V>> {
    static void Read(const Json& json, KeldarFootball::InsertionOrderedMap<V>& map, JsonReadContext& context) {
        if (!JsonAccess::IsObject(json)) return context.ReportError("expected numbers with values");
        map.Clear();
        JsonAccess::ForEachMember(json, [&](const std::string& keyText, const Json& valueJson) {
            JsonReadContext::PathScope pathScope(context, keyText);
            int key = 0;
            if (ParseInteger(keyText, key)) {
                Codec<V>::Read(valueJson, map[key], context);
            } else {
                context.ReportError("expected a number");
            }
        });
    }
    static void Write(const KeldarFootball::InsertionOrderedMap<V>& map, Json& json) {
        JsonAccess::MakeObject(json);
        for (const auto& [key, value] : map)
            Codec<V>::Write(value, JsonAccess::GetOrAddMember(json, std::to_string(key)));
    }
};

}  // namespace Corvane::Engine
