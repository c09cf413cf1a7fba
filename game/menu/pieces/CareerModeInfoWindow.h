#pragma once

#include "game/foundation/widgets/SmallWidgets.h"
#include "game/menu/pieces/LevelPicture.h"
#include "game/training/host/CareerModeInfoRank.h"

namespace Corvane::KeldarFootball {

/// The panel next to a map, which describes the selected level and its stars. Derived classes add other types of nodes,
/// such as matches and trophies.
class CareerModeInfoWindow : public Component {
public:
    static void Describe(Type<CareerModeInfoWindow>& type);

protected:
    /// Shows a level's title and picture, and the requirement and points for each star. If `doublesPoints` is true, the
    /// points are doubled.
    void ShowLevel(const BaseChallengeDefinition& level, bool doublesPoints = false);
    void SetButton(std::string_view key, bool isOpen);

    Ref<Text> title, gameMode;

private:
    Ref<LevelPicture> image;
    Ref<CoinsButton> coinsButton;
    std::vector<Ref<CareerModeInfoRank>> ranks;
};

}  // namespace Corvane::KeldarFootball
