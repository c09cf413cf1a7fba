#pragma once

#include "engine/ui/Graphic.h"
#include "game/catalogue/modes/Levels.h"

namespace Corvane::KeldarFootball {

/// One line of a panel that tells of rewards or requirements: a picture, what it is, and how much of it. Panels write
/// into it.
class CareerModeInfoRank : public Component {
public:
    static void Describe(Type<CareerModeInfoRank>& type);

    /// What a star of a level asks for: "Attempts: 5".
    static std::string TextOf(const BaseChallengeDefinition& level, const LevelChallengeRank& rank);

    Text& Reward() const { return *reward; }
    Text& Label() const { return *label; }
    Image& Icon() const { return *icon; }

private:
    Ref<Text> reward, label;
    Ref<Image> icon;
};

}  // namespace Corvane::KeldarFootball
