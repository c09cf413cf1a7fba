#include "engine/content/Asset.h"
#include "game/catalogue/AutoPlay.h"
#include "game/catalogue/Kits.h"
#include "game/catalogue/modes/DefaultTeamGroups.h"
#include "tests/game/catalogue/CatalogueFixture.h"

namespace Corvane::KeldarFootball {

namespace {

class TeamsTest : public CatalogueFixture {};

std::vector<int> Ids(const TeamDatabase::Teams& teams) {
    std::vector<int> ids;
    for (const TeamDefinition* team : teams) ids.push_back(team->id);
    return ids;
}

TEST_F(TeamsTest, NamesOfNationsAreTranslated) {
    const std::tuple<int, std::string, std::string, std::string> kCases[] = {
        {1, "Élan", "Élan", "Europe"},
        {2, "Weak Town", "Weak", "Not Translated"},
        {3, "Norland", "Norl.", "No group type!"},
        {4, "", "", "No group type!"},
    };
    for (const auto& [id, name, shortName, region] : kCases) {
        EXPECT_EQ(Team(id).Name(), name);
        EXPECT_EQ(Team(id).ShortName(), shortName);
        EXPECT_EQ(Team(id).GetTypeName(), region);
    }
    EXPECT_EQ(Teams().GetTeamByName("ÉLAN"), &Team(1));
    EXPECT_EQ(Teams().GetTeamByName("norland"), &Team(3));
    EXPECT_EQ(Teams().GetTeamByName("nobody"), nullptr);
    EXPECT_EQ(Utils::TeamJerseyRenderName(Team(2), true), "Weak_home_r");
    EXPECT_EQ(Utils::TeamJerseyRenderName(Team(2), false), "Weak_away_r");
}

TEST_F(TeamsTest, FindsTeamsByTypeAndFlag) {
    const int europeOrAmerica = int(TeamTypeFlag::Europe) | int(TeamTypeFlag::America);
    EXPECT_EQ(Ids(Teams().GetTeamsByType(TeamType::Club, europeOrAmerica)), (std::vector<int>{1, 2}));
    EXPECT_EQ(Ids(Teams().Clubs()), (std::vector<int>{1, 2, 5}));
    EXPECT_EQ(Ids(Teams().Nations()), (std::vector<int>{3, 4}));
    EXPECT_EQ(Teams().NumClubs(), 3);
    EXPECT_EQ(Teams().NumNations(), 2);
    EXPECT_EQ(Teams().GetTeamById(99), nullptr);
}

TEST_F(TeamsTest, KitsDifferFromTheOpponents) {
    EXPECT_EQ(Team(1).GetCorrectJersey(TeamJerseyType::Dark).id, 8);
    EXPECT_EQ(Team(1).GetCorrectJersey(TeamJerseyType::Light).id, 7);
}

TEST_F(TeamsTest, GoalkeepersDressDifferently) {
    int index = 5;
    EXPECT_EQ(Teams().GetRandomGoalieJersey(index, 0, PlayerGeneration::Third), nullptr);
    EXPECT_EQ(index, -1);
    EXPECT_EQ(Teams().GetRandomGoalieJersey(index, 0, PlayerGeneration::First)->Address(), "#111111");
    EXPECT_EQ(index, 0) << "there is no other kit";
    std::set<std::string> gloves;
    for (int i = 0; i < 100; ++i) {
        Teams().GetRandomGoalieJersey(index, 0, PlayerGeneration::Second);
        EXPECT_EQ(index, 1);
        gloves.insert(Teams().GetRandomGoalieGloves(index, 2)->Address());
    }
    EXPECT_EQ(gloves, (std::set<std::string>{"#111111", "#222222"}));
    EXPECT_EQ(Teams().GetGoalieJerseyById(7)->id, 7);
    EXPECT_EQ(Teams().GetGoalieJerseyById(8), nullptr);
}

// ---- Lazy pictures ----

TEST_F(TeamsTest, EachFlagRequestIsAnsweredOnce) {
    LazyPicture::PicturePtr now;
    std::vector<LazyPicture::PicturePtr> answers;
    const auto answer = [&](const LazyPicture::PicturePtr& picture) { answers.push_back(picture); };
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(Team(1).GetOrLoadFlag(now, answer));
        EXPECT_EQ(now, nullptr);
    }
    EXPECT_TRUE(answers.empty());
    for (int i = 0; i < 3; ++i) world.RunFrame();
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_NE(answers[0], nullptr);
    EXPECT_TRUE(Team(1).GetOrLoadFlag(now, answer));
    EXPECT_EQ(now.get(), answers[1].get());
    EXPECT_EQ(answers.size(), 2u);
    EXPECT_TRUE(Team(2).GetOrLoadFlag(now, answer)) << "the team has no flag, so there is nothing to load";
    EXPECT_EQ(now, nullptr);
}

TEST_F(TeamsTest, FailedLoadsAreReportedAndCanBeRepeated) {
    LazyPicture::PicturePtr now;
    int answers = 0;
    for (int i = 1; i <= 2; ++i) {
        EXPECT_FALSE(Team(1).GetOrLoadAltFlag(now, [&](const auto& picture) { answers += picture ? 100 : 1; }));
        world.RunFrame();
        EXPECT_EQ(answers, i);
    }
}

TEST_F(TeamsTest, TeamsCanShareAShirtTexture) {
    LazyPicture::PicturePtr now, home, away;
    EXPECT_FALSE(Team(1).homeJersey.GetOrLoadTexture(now, [&](const auto& picture) { home = picture; }));
    EXPECT_FALSE(Team(1).awayJersey.GetOrLoadTexture(now, [&](const auto& picture) { away = picture; }));
    world.RunFrame();
    EXPECT_NE(home, nullptr);
    EXPECT_EQ(home.get(), away.get()) << "two requests must share one image";
}

TEST_F(TeamsTest, EachHolderUnloadsOnce) {
    const auto& pictures = world.GetService<AssetCache>();
    LazyPicture::PicturePtr now, shown;
    const TeamJersey& jersey = Team(1).homeJersey;
    EXPECT_FALSE(jersey.Unload());
    jersey.GetOrLoadTexture(now, [&](const auto& picture) { shown = picture; });
    jersey.GetOrLoadRenderSprite(now);
    Team(1).awayJersey.GetOrLoadTexture(now);
    world.RunFrame();
    EXPECT_EQ(pictures.CountUsedAssets(), 2u);

    EXPECT_TRUE(jersey.Unload());
    EXPECT_FALSE(jersey.Unload());
    EXPECT_EQ(pictures.CountUsedAssets(), 1u) << "the kit's image is released, the shirt has other holders";
    EXPECT_NE(Team(1).awayJersey.refTexture.Get(), nullptr);
    Teams().UnloadAll();
    EXPECT_EQ(pictures.CountUsedAssets(), 1u) << "an image in use stays loaded";
    shown = nullptr;
    EXPECT_EQ(pictures.CountUsedAssets(), 0u);
}

TEST_F(TeamsTest, RequestsAreAnsweredEvenAfterUnloading) {
    LazyPicture::PicturePtr now, shown;
    Team(1).GetOrLoadFlag(now, [&](const auto& picture) { shown = picture; });
    EXPECT_FALSE(Team(1).UnloadFlag());
    world.RunFrame();
    EXPECT_NE(shown, nullptr);
    EXPECT_EQ(Team(1).Flag(), nullptr);
}

// ---- Kits ----

/// True if a pixel has the cloth's colour, apart from light and shade.
bool IsCloth(Color seen, Color dyed) {
    const auto isNear = [](float a, float b) { return std::abs(a - b) < 0.13f; };
    return isNear(seen.r, dyed.r) && isNear(seen.g, dyed.g) && isNear(seen.b, dyed.b) && seen.a == 1;
}

TEST_F(TeamsTest, ShirtsAreDrawnFromTheirPattern) {
    const Kit& kit = *Database::Get<KitDatabase>().GetKitById(7);
    const auto shirt = MakeShirtTexture(kit)().Finish();
    const int side = shirt->width / 2, belly = shirt->height * 2 / 3;
    const Color red{1, 0, 0, 1}, blue{0, 0, 1, 1}, green{0, 1, 0, 1};
    // Blue is on the wearer's left: on the right in front, on the left behind.
    EXPECT_TRUE(IsCloth(shirt->GetPixel(side / 2 - 20, belly), red));
    EXPECT_TRUE(IsCloth(shirt->GetPixel(side / 2 + 20, belly), blue));
    EXPECT_TRUE(IsCloth(shirt->GetPixel(side + side / 2 - 20, belly), blue));
    EXPECT_TRUE(IsCloth(shirt->GetPixel(side + side / 2 + 20, belly), red));
    EXPECT_TRUE(IsCloth(shirt->GetPixel(side / 2, shirt->height / 10), green)) << "the collar should be green";

    const auto whiteOf = [&](int number) {
        const auto numbered = MakeShirtTexture(kit, number)().Finish();
        int white[2]{};
        for (int y = 0; y < numbered->height; ++y) {
            for (int x = 0; x < side * 2; ++x) white[x >= side] += IsCloth(numbered->GetPixel(x, y), Color());
        }
        return std::pair(white[0], white[1]);
    };
    const auto [chest, back] = whiteOf(8);
    EXPECT_GT(chest, 50);
    EXPECT_GT(back, chest * 2) << "the number should be larger on the back than on the chest";
    EXPECT_GT(whiteOf(88).second, back * 3 / 2);
}

TEST_F(TeamsTest, NamesFitOnTheBackAboveTheNumber) {
    const Kit& kit = *Database::Get<KitDatabase>().GetKitById(7);
    const auto plain = MakeShirtTexture(kit, 8)().Finish();
    const int side = plain->width / 2;
    for (const char* name : {"LI", "ÅGÅRD", "VAN DEN WOUWENBERG"}) {
        const auto named = MakeShirtTexture(kit, 8, name)().Finish();
        const int scale = named->width / plain->width;
        int letters = 0, around = 0, first = named->height, last = 0;
        for (int y = 0; y < named->height; ++y) {
            for (int x = side * scale; x < named->width; ++x) {
                if (!IsCloth(named->GetPixel(x, y), Color())) continue;
                const int fromMiddle = std::abs(x - side * scale * 3 / 2);
                first = std::min(first, y), last = std::max(last, y);
                letters += y < named->height * 2 / 5;
                around += fromMiddle > side * scale / 6;
            }
        }
        EXPECT_GT(letters, 30 * scale) << name;
        EXPECT_EQ(around, 0) << name;
        EXPECT_GT(first, named->height / 5) << name << " is on the collar";
        EXPECT_LT(last, named->height * 3 / 4) << "the number is too low";
    }
}

TEST_F(TeamsTest, KitIconsShowShirtAndShorts) {
    const auto icon = MakeKitIcon(*Database::Get<KitDatabase>().GetKitById(7))().Finish();
    const auto pixelAt = [&](float x, float y) {
        return icon->GetPixel(int(x * float(icon->width)), int(y * float(icon->height)));
    };
    const Color right = pixelAt(0.4f, 0.5f), left = pixelAt(0.6f, 0.5f), shorts = pixelAt(0.4f, 0.8f);
    EXPECT_GT(right.r, 0.5f) << "the right half of the shirt should be red";
    EXPECT_GT(left.b, 0.5f) << "the left half of the shirt should be blue";
    EXPECT_LT(std::max({shorts.r, shorts.g, shorts.b, right.b, left.r}), 0.25f);
    for (const Color& cloth : {right, left, shorts}) EXPECT_EQ(cloth.a, 1);
    for (const float x : {0.02f, 0.98f}) EXPECT_EQ(pixelAt(x, 0.9f).a, 0);
}

TEST_F(TeamsTest, KitTexturesAreLoadedByAddress) {
    for (const char* address :
         {"kits/7/shirt", "kits/7/shirt/99", "kits/7/shirt/9/DE/LA Ö", "kits/7/crests/3/shirt/9/DE/LA Ö",
          "kits/7/dress", "kits/7/crests/3/dress", "#d9a373"}) {
        EXPECT_TRUE(Asset<Picture>(address).Exists()) << address;
    }
    for (const char* address :
         {"kits/8/shirt", "kits/7", "kits/7/shirt/100", "kits/7/shirt/", "kits/7/shirt/9A", "kits/7/shirt/A/9",
          "kits/7/shirts", "kits/7/dress/9", "kits/7/crests/3", "kits/8/crests/3/shirt", "#nothing"}) {
        EXPECT_FALSE(Asset<Picture>(address).Exists()) << address;
    }
    const auto skin = AssetLoader<Picture>::CreateFactory(world.GetService<Content>(), "#ff8000")().Finish();
    EXPECT_NEAR(skin->GetPixel(0, 0).g, 0.5, 0.01);
}

// ---- Simulated matches ----

TEST_F(TeamsTest, TheStrongerTeamScoresMore) {
    int a = 9, b = 9;
    for (const auto& [first, second] : {std::pair(0, 1), std::pair(1, -2), std::pair(1, 99)}) {
        EXPECT_FALSE(Utils::AutoPlayGame(first, second, a, b));
        EXPECT_EQ(a + b, 0);
    }
    constexpr int kMatches = 4000;
    int strong = 0, weak = 0;
    for (int i = 0; i < kMatches; ++i) {
        ASSERT_TRUE(Utils::AutoPlayGame(5, 2, a, b));
        strong += a;
        weak += b;
    }
    // 14 attempts with a 49 % chance, against 2 with a 4 % chance.
    EXPECT_NEAR(double(strong) / kMatches, 6.86, 0.15);
    EXPECT_NEAR(double(weak) / kMatches, 0.08, 0.03);
}

// ---- Groups ----

TEST_F(TeamsTest, GroupsFindTeamsBySeat) {
    const DefaultTeamGroups groups{{{1, {5, 6}}, {2, {12, 0, 40, 7}}}};
    const DefaultTeamGroup& group = *groups[1];
    EXPECT_EQ(group.Teams(), (std::vector<int>{12, 40, 7}));
    EXPECT_EQ(group.NumTeams(), 4);
    EXPECT_EQ(group.TeamIndex(40), 2);
    EXPECT_EQ(group[2], 40);
    EXPECT_EQ(group[5], 0);
    EXPECT_EQ(group[-1], 0);
    EXPECT_EQ(groups.GetGroupForTeam(40), &group);
    for (const int nobody : {0, -3, 99}) EXPECT_EQ(groups.GetGroupForTeam(nobody), nullptr);
    EXPECT_EQ(groups[2], nullptr);
    EXPECT_EQ(groups[-1], nullptr);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
