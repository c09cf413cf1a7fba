
#include "FootballerFixture.h"
#include "engine/base/Format.h"
#include "engine/draw/MeshBuildQueue.h"
#include "game/catalogue/Faces.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/basics/Settings.h"
#include "game/modes/TeamCustomizationProgress.h"
#include "game/modes/TeamDisplay.h"
#include "game/pitch/footballer/FootballerLook.h"
#include "game/pitch/footballer/KitElementMeshes.h"

namespace Corvane::KeldarFootball {

namespace {

using enum KitElementType;

class KitElementsTest : public testing::Test {
protected:
    /// The IDs of all visible elements by type.
    static std::map<KitElementType, int> Worn(const Object& model, bool lowPoly = false) {
        std::map<KitElementType, int> worn;
        for (const PlayerKitElement* part : model.GetAllInChildren<PlayerKitElement>()) {
            const Object& object = part->GetObject();
            if (part->lowPoly != lowPoly || !object.IsLocallyActive()) continue;
            EXPECT_TRUE(worn.emplace(part->type, part->elementId).second) << "two of type " << int(part->type);
        }
        return worn;
    }
    static SoccerPlayerBuilderSettings Elements(const std::string& list) {
        SoccerPlayerBuilderSettings settings;
        JsonReadContext context("the test");
        Codec<SoccerPlayerBuilderSettings>::Read(*ParseJson(R"({ "elements": [)" + list + "]}"), settings, context);
        return settings;
    }
    KitElementsSetup SetupFor(const SoccerPlayerBuilderSettings& settings, bool isGk = false, bool isCpt = false) {
        return {settings, GetOrCreateKitElements(model, settings), isGk,
                isCpt,    KitElementClearPolicy::HideOnly,         KitElementComponentClearPolicy::Keep};
    }

    World world;
    Object& model = world.Create("Model");
};

TEST_F(KitElementsTest, ShippedFacesFitAllFootballers) {
    const auto& settings = Database::Get<SoccerPlayerBuilderSettings>();
    for (const FaceDefinition& face : Database::Get<FaceDatabase>().levels) {
        for (const bool isGk : {false, true}) {
            for (const bool isCpt : {false, true}) {
                SCOPED_TRACE(face.name + (isGk ? ", keeper" : "") + (isCpt ? ", captain" : ""));
                auto setup = SetupFor(settings, isGk, isCpt);
                setup.Setup({face.headElementId, face.hairElementId, face.beardElementId}, true);
                const auto worn = Worn(model);
                ASSERT_EQ(worn.size(), size_t(4 + isGk + isCpt));
                EXPECT_EQ(worn.at(Head), face.headElementId);
                EXPECT_EQ(worn.at(Hair), face.hairElementId);
                EXPECT_EQ(worn.at(Beard), face.beardElementId);
                EXPECT_EQ(worn.count(Body), 1u);
                EXPECT_EQ(worn.count(Gloves), size_t(isGk));
                EXPECT_EQ(worn.count(CaptainArmband), size_t(isCpt));
                for (const auto& [type, id] : Worn(model, true))
                    EXPECT_EQ(id, settings.GetElementById(worn.at(type))->lowPolyChildId);
                EXPECT_EQ(setup.LowPolyModels().size(), worn.size());
            }
        }
    }
}

TEST_F(KitElementsTest, RandomElementsDependOnTheSeeds) {
    const auto& settings = Database::Get<SoccerPlayerBuilderSettings>();
    const auto dress = [&](int team, int player, uint64_t before) {
        world.random.Seed(before);
        auto setup = SetupFor(settings);
        setup.SetupSeeds(team, player);
        setup.Setup({}, false);
        return Worn(model);
    };
    std::set<int> heads, cuts;
    int beards = 0;
    for (int player = 1; player <= 30; ++player) {
        const auto worn = dress(4, player, 1);
        EXPECT_EQ(worn, dress(4, player, 99)) << player;
        EXPECT_EQ(worn.count(Eyes), 1u) << "eyes are visible outside matches";
        heads.insert(worn.at(Head));
        cuts.insert(worn.at(Hair));
        beards += int(worn.count(Beard));
    }
    EXPECT_EQ(heads.size(), 1u) << "the team's seed selects the same head for everyone";
    EXPECT_GT(cuts.size(), 4u);
    EXPECT_TRUE(beards > 5 && beards < 25) << beards;
    EXPECT_EQ(dress(4, 0, 1), dress(4, 0, 99)) << "without a player's seed, the team's seed is used";

    auto portrait = SetupFor(settings);
    portrait.ForceSetup({.head = 2, .hair = 12345});
    EXPECT_EQ(Worn(model).size(), 2u) << "unknown hair is ignored, and beards are never random";
    auto nobody = SetupFor(settings);
    nobody.Setup({.head = 12345}, true);
    EXPECT_TRUE(Worn(model).empty());
    SkinnedModel& skin = model.Add<SkinnedModel>();
    EXPECT_FALSE(nobody.CreateCombinedMeshes(skin, true, true));
}

/// The rules for whether an armband fits its body.
TEST_F(KitElementsTest, PrerequisitesAreCheckedInOrder) {
    const std::tuple<const char*, const char*, bool, bool> kCases[] = {
        {"a missing list", "null", true, true},
        {"an empty list", "[]", false, false},
        {"the required body", R"([{ "elementId": 2, "type": "MatchIfExists" }])", true, false},
        {"another body", R"([{ "elementId": 7, "type": "MatchIfExists" }])", false, false},
        {"the first one decides",
         R"([{ "elementId": 2, "type": "MatchIfNotExists" }, { "elementId": 2, "type": "MatchIfExists" }])", false,
         true},
    };
    for (const auto& [name, prerequisites, withBody, withoutBody] : kCases) {
        for (const bool hasBody : {true, false}) {
            SCOPED_TRACE(std::string(name) + (hasBody ? "" : ", no body"));
            const auto settings = Elements(R"({ "id": 1, "type": "Head", "headGroup": 1 },
                { "id": 3, "type": "CaptainArmband", "headGroup": 1, "prerequisites": )" +
                                           std::string(prerequisites) + "}" +
                                           (hasBody ? R"(, { "id": 2, "type": "Body", "headGroup": 1 })" : ""));
            Object& dressed = world.Create("Captain");
            KitElementsSetup setup(settings, GetOrCreateKitElements(dressed, settings), false, true,
                                   KitElementClearPolicy::HideOnly, KitElementComponentClearPolicy::Keep);
            setup.Setup({}, true);
            EXPECT_EQ(Worn(dressed).count(CaptainArmband), size_t(hasBody ? withBody : withoutBody));
        }
    }
}

TEST_F(KitElementsTest, AddsPartnersAndRejectsOtherHeadGroups) {
    const auto settings = Elements(R"(
        { "id": 1, "type": "Head", "headGroup": 1 },
        { "id": 2, "type": "Hair", "headGroup": 2 },
        { "id": 3, "type": "Hair", "headGroup": 3, "lowPolyChildId": 13,
          "prerequisites": [{ "elementId": 4, "type": "MatchType" }] },
        { "id": 4, "type": "Hair", "headGroup": 1, "lowPolyChildId": 14 },
        { "id": 13, "type": "Hair", "headGroup": 1, "isLowPoly": true },
        { "id": 14, "type": "Hair", "headGroup": 1, "isLowPoly": true },
        { "id": 15, "type": "Hair", "headGroup": 1, "isLowPoly": true })");
    auto setup = SetupFor(settings);
    EXPECT_EQ(setup.Setup({.hair = 2}, true).hair, nullptr) << "made for another head";
    EXPECT_EQ(setup.Setup({.hair = 3}, true).hair->id, 3);
    EXPECT_EQ(setup.HighPolyModels().size(), 3u) << "the head, the hair and its partner";
    EXPECT_EQ(setup.LowPolyModels().size(), 2u);
}

class DressedFootballerTest : public FootballerFixture {
protected:
    SoccerPlayer& AddDressed(Team& team, int place, const TeamDefinition& definition, bool isNumbered = true) {
        SoccerPlayer& player = Add(team, kZero, place == 1);
        player.GetObject().Add<SkinnedModel>();
        const auto* link = Database::Get<PlayerDatabase>().GetPlayerByTeamId(definition.id, place);
        const Random::State before = world.random.GetState();
        player.SetupData(&team, place, link);
        DressFootballer(
            player,
            {.team = &definition, .player = link, .jersey = &definition.homeJersey, .hasShirtNumber = isNumbered});
        EXPECT_EQ(world.random.GetState(), before) << "dressing does not affect the game's random numbers";
        return player;
    }
    /// The model, once pending meshes have been made.
    static const SkinnedModel& ModelOf(const SoccerPlayer& player) {
        player.GetWorld().GetService<MeshBuildQueue>().Update();
        return *player.GetObject().Get<SkinnedModel>();
    }
    const TeamDefinition& club = *Database::Get<TeamDatabase>().GetTeamById(4);
};

TEST_F(DressedFootballerTest, HasHisOwnFaceInASingleModel) {
    const SoccerPlayer& player = AddDressed(*home, 10, club);
    const auto* link = Database::Get<PlayerDatabase>().GetPlayerByTeamId(club.id, 10);
    const FaceDefinition& face = *Database::Get<FaceDatabase>().GetLevelDataById(link->FaceId());
    EXPECT_EQ(player.GetHeadElementId(), face.headElementId);
    EXPECT_EQ(player.GetHairElementId(), face.hairElementId);
    EXPECT_EQ(player.GetBeardElementId(), face.beardElementId);
    const SkinnedModel& model = ModelOf(player);
    EXPECT_EQ(model.materials[size_t(FigurePart::Skin)].picture, face.skinTexture);
    EXPECT_EQ(model.materials[size_t(FigurePart::Hair)].picture, face.hairTexture);
    EXPECT_EQ(model.submeshOffsets.size(), size_t(kFigureParts - 1));
    ASSERT_EQ(model.lowerDetailLevels.size(), 2u);
    const Mesh* finer = model.mesh.get();
    float pixel = 0;
    for (const Model::LevelOfDetail& next : model.lowerDetailLevels) {
        EXPECT_GT(finer->indices.size(), next.mesh->indices.size() * 3 / 2);
        EXPECT_EQ(next.submeshOffsets.size(), size_t(kFigureParts - 1));
        EXPECT_GT(next.minWorldUnitsPerPixel, std::exchange(pixel, next.minWorldUnitsPerPixel));
        finer = next.mesh.get();
    }
    Run(0.1f);
    EXPECT_TRUE(player.GetObject().GetAllInChildren<PlayerKitElement>().empty()) << "the separate parts are removed";
}

TEST_F(DressedFootballerTest, ShirtShowsHisNameIfNamesArePrinted) {
    const TeamPlayerDefinition& man = *Database::Get<PlayerDatabase>().GetPlayerByTeamId(club.id, 10);
    const auto shirt = [&] {
        const Outfit outfit{.team = &club, .player = &man, .jersey = &club.homeJersey};
        return OutfitMaterials(outfit)[size_t(FigurePart::Shirt)].picture.Address();
    };
    TeamCustomizationProgress::Instance().SetPlayer(man, {"Zoë", "d'Été", 77});
    EXPECT_EQ(shirt(), "kits/1004/crests/4/shirt/77");
    world.GetService<ShirtNames>().isOn = true;
    EXPECT_EQ(shirt(), "kits/1004/crests/4/shirt/77/D'ÉTÉ");
}

TEST_F(DressedFootballerTest, NumberCanBePrintedLater) {
    SoccerPlayer& player = AddDressed(*home, 10, club, false);
    const auto shirts = [&] {
        const auto of = [](const std::vector<Material>& worn) { return worn[size_t(FigurePart::Shirt)].picture; };
        return std::pair(of(ModelOf(player).materials), of(player.MaterialsThirdGen()));
    };
    EXPECT_EQ(shirts().first.Address(), "kits/1004/crests/4/shirt");
    player.StartRoutine(AddShirtNumber(player));
    EXPECT_EQ(shirts().first.Address(), "kits/1004/crests/4/shirt")
        << "the plain shirt is shown until the numbered shirt is loaded";
    Run(0.5f);
    const TeamDisplay::NameAndNumber man = TeamDisplay::NameAndNumberOf(*player.PlayerDef());
    EXPECT_EQ(shirts().first.Address(), Format("kits/1004/crests/4/shirt/{0}", man.number));
    EXPECT_TRUE(shirts().first.Get());
    EXPECT_EQ(shirts().first, shirts().second) << "the stored materials have the numbered shirt, too";
}

TEST_F(DressedFootballerTest, RemovingAFootballerKeepsTheKitsOfOthers) {
    SoccerPlayer& leaves = AddDressed(*home, 10, club);
    const SoccerPlayer& stays = AddDressed(*away, 10, club);
    Run(0.5f);
    const auto isDressed = [](const SkinnedModel& model) {
        return std::ranges::all_of(model.materials, [](const Material& material) {
            return !material.picture.IsSet() || material.picture.Get();
        });
    };
    ASSERT_TRUE(isDressed(ModelOf(leaves)) && isDressed(ModelOf(stays)));
    club.UnloadAll();
    leaves.GetObject().Destroy();
    Run(0.1f);
    EXPECT_TRUE(isDressed(ModelOf(stays)));
    EXPECT_FALSE(ModelOf(stays).mesh->indices.empty());

    const Asset<Picture> shirt = ModelOf(stays).materials[size_t(FigurePart::Shirt)].picture;
    const size_t held = world.GetService<AssetCache>().CountUsedAssets();
    const_cast<SoccerPlayer&>(stays).GetObject().Destroy();
    Run(0.1f);
    EXPECT_TRUE(shirt.Get());
    EXPECT_LT(world.GetService<AssetCache>().CountUsedAssets(), held) << "unused kits are unloaded";
}

}  // namespace

}  // namespace Corvane::KeldarFootball
