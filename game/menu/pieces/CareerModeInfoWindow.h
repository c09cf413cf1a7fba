#pragma once

#include "game/foundation/widgets/SmallWidgets.h"
#include "game/menu/pieces/LevelPicture.h"
#include "game/training/host/CareerModeInfoRank.h"

namespace Corvane::KeldarFootball {

/// The info panel next to a map, for levels that are rated with stars. Derived classes also describe other types of
/// nodes.
class CareerModeInfoWindow : public Component {
public:
    static void Describe(Type<CareerModeInfoWindow>& type);

protected:
    /// Shows a level's title, picture and criterion, and the requirement and reward of each star.
    void ShowLevel(const BaseChallengeDefinition& level, bool doublesPoints = false);
    void SetButton(std::string_view key, bool isOpen);

    Ref<Text> title, gameMode;

private:
    Ref<LevelPicture> image;
    Ref<CoinsButton> coinsButton;
    std::vector<Ref<CareerModeInfoRank>> ranks;
};

}  // namespace Corvane::KeldarFootball
