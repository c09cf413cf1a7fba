#pragma once

#include <filesystem>
#include <set>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Exports the menu images of kits as PNG files: club kits, shop kits, and the goalkeeper kits of the career.
class KitSnapshot : public Component {
public:
    static void Describe(Type<KitSnapshot>&) {}

    std::filesystem::path exportFolderPath;
    std::string idList;  ///< club ids, such as "12,30"; empty for all clubs
    bool makeGoalieKitRenders = false, makeShopKitRenders = false, makeClubKitRenders = true;

    struct SnapshotRequest {
        std::string imageAddress, fileName;
    };
    /// The images to export, in order.
    std::vector<SnapshotRequest> ListSnapshotRequests() const;
    /// Parses a comma-separated list of club ids. Entries that aren't numbers are ignored.
    static std::set<int> ParseIds(const std::string& list);

    Routine MakeSnapshots();
    int SavedSnapshotCount() const { return savedSnapshotCount; }

private:
    int savedSnapshotCount = 0;
};

}  // namespace Corvane::KeldarFootball
