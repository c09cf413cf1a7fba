#pragma once

#include "engine/ui/Graphic.h"
#include "game/catalogue/modes/Levels.h"

namespace Corvane::KeldarFootball {

/// A row in a panel of rewards or requirements, with an icon, a label and an amount.
class CareerModeInfoRank : public Component {
public:
    static void Describe(Type<CareerModeInfoRank>& type);

    /// The requirement for a star as text, such as "Attempts: 5".
    static std::string FormatRequirement(const BaseChallengeDefinition& level, const LevelChallengeRank& rank);

    Text& Reward() const { return *reward; }
    Text& Label() const { return *label; }
    Image& Icon() const { return *icon; }

private:
    Ref<Text> reward, label;
    Ref<Image> icon;
};

}  // namespace Corvane::KeldarFootball
