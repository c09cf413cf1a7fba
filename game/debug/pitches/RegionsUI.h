#pragma once

#include "engine/ui/Graphic.h"
#include "game/pitch/contracts/TeamAIBase.h"

namespace Corvane::KeldarFootball {

namespace AI::v1 {
class AIController;
}
struct Region;

/// The rating of a grid cell, which determines its colour in the overlay.
enum class RegionLevel { Low, Medium, High, VeryHigh, Best };

/// A cell of the overlay. Shows the cell's weight as a number on a coloured background.
class RegionUI : public Component {
public:
    static void Describe(Type<RegionUI>& type);

    int Weight() const { return weight; }
    void SetWeight(int value);
    RegionLevel Level() const { return level; }
    void SetLevel(RegionLevel value);

    void OnCreate() override;

private:
    Ref<Text> label;
    Ref<Graphic> background;
    int weight = 0;
    RegionLevel level = RegionLevel::Low;
};

/// An overlay on the pitch that shows how a team's AI rates each grid cell, and highlights the cells considered by the
/// footballer with the ball. In the legacy AI, each footballer has his own grid, so the overlay shows the grid of the
/// selected footballer.
class RegionsUI : public Component {
public:
    static void Describe(Type<RegionsUI>& type);

    void SelectTestTeam(TeamAIBase* team);
    TeamAIBase* AiTestTeam() const { return aiTestTeam; }
    void SelectPlayer(const AI::v1::AIController* player);
    const class Regions* ShownRegions() const;
    const RegionUI* RegionUIAt(int index) const { return container[size_t(index)]; }
    static RegionLevel LevelForWeight(int weight);

    void OnEnable() override;
    void OnDisable() override;

private:
    void Setup();
    void OnRegionsChanged(TeamAIBase* team);
    void OnRegionConsidered(const TeamAIBase* team, const Region& region);
    void OnWeightsRecalculated(const AI::v1::AIController* player);
    RegionLevel LevelForSelectedPlayer(const Region& region) const;
    void UpdateRegions();

    std::string regionPrefab;
    Ref<TeamAIBase> aiTestTeam;
    Ref<const AI::v1::AIController> selectedPlayer;
    std::vector<Ref<RegionUI>> container;  // in the order of the grid's cells
};

}  // namespace Corvane::KeldarFootball
