#include "game/debug/tools/KitSnapshot.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/catalogue/AutoPlay.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/modes/RealCareerDatabase.h"
#include "game/catalogue/modes/ShopDatabase.h"
#include "game/debug/tools/FileNames.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<KitSnapshot> kKitSnapshot;
constexpr int kFirstExclusive = 1000;
}  // namespace

std::set<int> KitSnapshot::ParseIds(const std::string& list) {
    std::set<int> ids;
    for (const std::string_view part : Split(list, ',')) {
        int id = 0;
        if (ParseInteger(part, id)) ids.insert(id);
    }
    return ids;
}

std::vector<KitSnapshot::SnapshotRequest> KitSnapshot::ListSnapshotRequests() const {
    std::vector<SnapshotRequest> snapshots;
    const auto add = [&](const TeamJersey& kit, std::string name) {
        const std::string& picture = kit.refRenderSprite.Address();
        if (!picture.empty()) snapshots.push_back({picture, std::move(name)});
    };
    if (makeGoalieKitRenders) {
        const auto& career = Database::Get<RealCareerDatabase>();
        for (const auto& item : career.AllCosmeticsByType(RealCareerCosmeticDefinitionType::GoalieKits)) {
            add(item.kit, Format("goalkeeper_{0}_goalie_r", item.id));
        }
    }
    if (makeShopKitRenders) {
        const auto& shop = Database::Get<ShopDatabase>();
        for (const auto& item : shop.cosmetics) add(item.kit, Format("{0}-{1}_shop_r", item.id, item.Name()));
        for (const auto& item : shop.exclusives) {
            add(item.kit, Format("DQ-{0}-{1}_shop_exclusive_r", item.id - kFirstExclusive, item.Name()));
        }
    }
    if (makeClubKitRenders) {
        const std::set<int> ids = ParseIds(idList);
        for (const TeamDefinition* club : Database::Get<TeamDatabase>().Clubs()) {
            if (!ids.empty() && !ids.contains(club->id)) continue;
            add(club->homeJersey, Utils::TeamJerseyRenderName(*club, true));
            add(club->awayJersey, Utils::TeamJerseyRenderName(*club, false));
        }
    }
    return snapshots;
}

Routine KitSnapshot::MakeSnapshots() {
    savedSnapshotCount = 0;
    std::error_code error;
    std::filesystem::create_directories(exportFolderPath, error);
    for (const SnapshotRequest& snapshot : ListSnapshotRequests()) {
        const AssetFactory<Picture> createPicture =
            AssetLoader<Picture>::CreateFactory(GetWorld().GetService<Content>(), snapshot.imageAddress);
        const auto picture = createPicture ? createPicture().Finish() : nullptr;
        if (picture && picture->SavePng(exportFolderPath / SanitizeFileName(snapshot.fileName + ".png")))
            ++savedSnapshotCount;
        co_await NextFrame();
    }
}

}  // namespace Corvane::KeldarFootball
