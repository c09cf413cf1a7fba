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
const Register<KitSnapshot> kKitSnapshot;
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

std::vector<KitSnapshot::Snapshot> KitSnapshot::Wanted() const {
    std::vector<Snapshot> wanted;
    const auto add = [&](const TeamJersey& kit, std::string name) {
        const std::string& picture = kit.refRenderSprite.Address();
        if (!picture.empty()) wanted.push_back({picture, std::move(name)});
    };
    if (makeGoalieKitRenders) {
        const auto& career = Database::Get<RealCareerDatabase>();
        for (const auto& each : career.AllCosmeticsByType(RealCareerCosmeticDefinitionType::GoalieKits)) {
            add(each.kit, Format("goalkeeper_{0}_goalie_r", each.id));
        }
    }
    if (makeShopKitRenders) {
        const auto& shop = Database::Get<ShopDatabase>();
        for (const auto& each : shop.cosmetics) add(each.kit, Format("{0}-{1}_shop_r", each.id, each.Name()));
        for (const auto& each : shop.exclusives) {
            add(each.kit, Format("DQ-{0}-{1}_shop_exclusive_r", each.id - kFirstExclusive, each.Name()));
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
    return wanted;
}

Routine KitSnapshot::MakeSnapshots() {
    count = 0;
    std::error_code error;
    std::filesystem::create_directories(exportFolderPath, error);
    for (const Snapshot& each : Wanted()) {
        const AssetFactory<Picture> draw = AssetKind<Picture>::Gather(GetWorld().Use<Content>(), each.picture);
        const auto picture = draw ? draw().Finish() : nullptr;
        if (picture && picture->Save(exportFolderPath / AsFileName(each.name + ".png"))) ++count;
        co_await NextFrame();
    }
}

}  // namespace Corvane::KeldarFootball
