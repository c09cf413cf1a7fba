#pragma once

#include <fstream>

#include <gtest/gtest.h>

#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"

namespace Corvane::KeldarFootball {

/// A world with content of its own: five teams, English texts, two images and one kit.
class CatalogueFixture : public testing::Test {
protected:
    CatalogueFixture() : folder(std::filesystem::path(testing::TempDir()) / "catalogue-test") {
        std::filesystem::remove_all(folder);
        Write("localization/languages.json", R"([{ "label": "en" }])");
        Write("localization/en.json",
              R"({ "nation_3": "Norland", "norland_short": "Norl.", "label_europe": "Europe" })");
        Write("pictures/flag.svg", kPicture);
        Write("pictures/broken.svg", "no picture");
        Write("databases/kits.json", R"({ "kits": [
            { "id": 7, "pattern": "Halves", "shirt": "#ff0000", "secondaryColor": "#0000ff", "trimColor": "#00ff00",
              "numberColor": "#ffffff", "shorts": "#000000" } ] })");
        Write("databases/teams_cartoon.json", R"({
            "goalieJerseys": ["#111111"], "goalieJerseys2ndGen": ["#111111", "#222222"],
            "goalieJerseys3rdGen": [{ "id": 7 }], "goalieGloves": ["#111111", "#222222", "#333333"],
            "teams": [
                { "id": 1, "type": "Club", "name": "Élan", "typeFlag": 18, "refFlag": "flag", "refAlternateFlag": "broken",
                  "homeJersey": { "id": 7, "type": "Dark", "refTexture": "kits/7/shirt", "refRenderSprite": "kits/7/dress" },
                  "awayJersey": { "id": 8, "type": "Light", "refTexture": "kits/7/shirt" },
                  "stats": { "attack": 80, "midfield": 75, "defense": 72 } },
                { "id": 2, "type": "Club", "name": "Weak Town", "shortName": "Weak", "typeFlag": 4,
                  "stats": { "attack": 10, "midfield": 10, "defense": 10 } },
                { "id": 3, "type": "Nation", "shortName": "norland_short", "typeFlag": 1 },
                { "id": 4, "type": "Nation", "name": "Nowhere" },
                { "id": 5, "type": "Club", "name": "Strong City", "typeFlag": 8,
                  "stats": { "attack": 99, "midfield": 99, "defense": 99 } } ] })");
        world.GetService<Content>().SetFolder(folder);
    }
    ~CatalogueFixture() override { std::filesystem::remove_all(folder); }

    void Write(const std::string& path, std::string_view text) {
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream(folder / path) << text;
    }
    static const TeamDatabase& Teams() { return Database::Get<TeamDatabase>(); }
    static const TeamDefinition& Team(int id) { return *Teams().GetTeamById(id); }

    static constexpr std::string_view kPicture =
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="3" height="2"><rect width="3" height="2" fill="#ff0000"/></svg>)";
    std::filesystem::path folder;
    World world;
};

/// Collects all log lines during its lifetime.
struct LogCapture {
    std::vector<std::string> lines;
    int listener = Log::AddListener([this](const LogLine& line) { lines.push_back(line.text); });
    ~LogCapture() { Log::RemoveListener(listener); }
};

}  // namespace Corvane::KeldarFootball
