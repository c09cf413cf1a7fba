// The player's kits from the shop, and what teams wear.

#include "game/modes/CosmeticsProgress.h"
#include "game/modes/Wardrobe.h"
#include "tests/game/foundation/SavedWorld.h"

namespace Corvane::KeldarFootball {

namespace {

/// A shop with two kits at the highest price, an item without a kit, and an energy pack among the kits. ID 3 is in both
/// lists.
constexpr std::string_view kShop = R"({ "cosmetics": [
    { "id": 1, "price": 100, "kit": { "id": 11 } }, { "id": 9, "price": 900, "type": "Energy" },
    { "id": 2, "price": 300, "kit": { "id": 12 }, "cosmeticName": "Night" }, { "id": 3, "price": 300, "kit": { "id": 13 } },
    { "id": 4, "price": 800 } ],
  "exclusives": [ { "id": 3, "type": "ExclusiveKit", "kit": { "id": 23 } },
                  { "id": 5, "type": "ExclusiveKit", "price": 999, "kit": { "id": 25 } } ] })";

class CosmeticsTest : public SavedWorld {
protected:
    CosmeticsTest() : content(folder.string() + "-content") {
        std::filesystem::create_directories(content / "databases");
        std::filesystem::copy_file("content/settings.json", content / "settings.json");
        Write(content / "databases/shopDatabase.json", kShop);
        Begin();
    }
    ~CosmeticsTest() override { std::filesystem::remove_all(content); }
    void Begin() {
        Restart();
        world->GetService<Content>().SetFolder(content);
    }
    static CosmeticsProgress& Store() { return CosmeticsProgress::Instance(); }
    static const CosmeticDefinition& Item(int id) { return *Database::Get<ShopDatabase>().GetKitById(id); }
    static std::vector<int> Ids(const std::vector<const CosmeticDefinition*>& items) {
        std::vector<int> ids;
        for (const CosmeticDefinition* item : items) ids.push_back(item->id);
        return ids;
    }

    std::filesystem::path content;
};

TEST_F(CosmeticsTest, PurchasesAreSaved) {
    EXPECT_FALSE(Store().IsPurchased(5));
    EXPECT_TRUE(std::filesystem::is_empty(folder)) << "reading does not write files";
    EXPECT_TRUE(Store().SetCosmetic(Item(5), true));
    EXPECT_TRUE(Store().SetCosmetic(Item(1), true));
    EXPECT_FALSE(Store().SetCosmetic(Item(1), true)) << "already owned";
    Begin();
    EXPECT_EQ(Ids(Store().GetUnlockedKits()), (std::vector{5, 1}));
    EXPECT_EQ(Store().GetCountByType(CosmeticProductType::ExclusiveKit), 1);

    Write(content / "databases/shopDatabase.json", R"({ "cosmetics": [{ "id": 1, "kit": { "id": 11 } }] })");
    Begin();
    EXPECT_EQ(Ids(Store().GetUnlockedKits()), std::vector{1}) << "the shop no longer sells the other kit";
    EXPECT_TRUE(Store().IsPurchased(5)) << "still owned, as the shop may sell it again";
}

TEST_F(CosmeticsTest, OffersTheMostExpensiveLockedKit) {
    for (const int expected : {2, 3, 1}) {
        ASSERT_TRUE(Store().GetLockedExpensiveKit());
        EXPECT_EQ(Store().GetLockedExpensiveKit()->id, expected);
        Store().SetCosmetic(Item(expected), false);
    }
    EXPECT_FALSE(Store().GetLockedExpensiveKit()) << "items without a kit are never offered";
}

TEST_F(CosmeticsTest, TeamWearsTheChosenKit) {
    TeamDefinition team;
    team.homeJersey.id = 101;
    team.awayJersey.id = 102;
    constexpr struct {
        KitType type;
        int kitId, worn;
    } kCases[] = {
        {KitType::Home, 1, 101},        {KitType::Away, 1, 102},        {KitType::Alternative, 3, 13},
        {KitType::Alternative, 5, 25},  {KitType::Alternative, 0, 101}, {KitType::Alternative, 77, 101},
        {KitType::Alternative, 4, 101},
    };
    for (const auto& each : kCases) EXPECT_EQ(JerseyOf(team, each.type, each.kitId).id, each.worn) << each.kitId;
    EXPECT_EQ(Ids(Database::Get<ShopDatabase>().Cosmetics()), (std::vector{1, 2, 3, 4, 9})) << "by type, then by price";
}

}  // namespace

}  // namespace Corvane::KeldarFootball
