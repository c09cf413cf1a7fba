#pragma once

#include <filesystem>
#include <set>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Saves the pictures of kits, as menus show them, as files: those of clubs, of the shop and of the career's keepers.
class KitSnapshot : public Component {
public:
    static void Describe(Type<KitSnapshot>&) {}

    std::filesystem::path exportFolderPath;
    std::string idList;  ///< of clubs, as "12,30"; without one all of them
    bool makeGoalieKitRenders = false, makeShopKitRenders = false, makeClubKitRenders = true;

    struct Snapshot {
        std::string picture, name;
    };
    /// In the order of saving.
    std::vector<Snapshot> Wanted() const;
    /// Whatever is no number does not count.
    static std::set<int> ParseIds(const std::string& list);

    Routine MakeSnapshots();
    /// How many have been saved.
    int Count() const { return count; }

private:
    int count = 0;
};

}  // namespace Corvane::KeldarFootball
