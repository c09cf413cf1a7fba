#pragma once

#include "game/debug/tools/LevelsDebugNode.h"
#include "game/menu/pieces/CareerModeInfoWindow.h"
#include "game/menu/pieces/MapScreen.h"

namespace Corvane::KeldarFootball {

/// The info panel for a mini-game.
class LevelsDebugInfo : public CareerModeInfoWindow {
public:
    static void Describe(Type<LevelsDebugInfo>& type);
    void Setup(const DailyChallengeDefinition& level);
};

/// Developer map on which every mini-game can be played at any time. After a level, the player returns to this map.
class LevelsDebugUI : public MapScreen {
public:
    static void Describe(Type<LevelsDebugUI>& type);

    void PlayClicked() override;
    void SetupMode() override;
    void UpdateTexts() override;

protected:
    bool ShowDetails(MapNode& node) override;

private:
    void CreateNodes();
    void AddDecorations();

    std::vector<int> levels;  ///< level ids, in map order
    Ref<LevelsDebugInfo> levelInfo;
};

}  // namespace Corvane::KeldarFootball
