#pragma once

#include "engine/draw/Models.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A round thing, as if turned on a lathe: a cup, its foot. A cup may have ears.
class TurnedModel : public Model {
public:
    static void Describe(Type<TurnedModel>& type);
    std::vector<Vec2> rings;  ///< radius and height, along the outline; one given twice makes an edge
    std::vector<Vec2> ear;    ///< the bends of the right one; the left one is its mirror image
    float earRadius = 0.04f;

    void OnCreate() override;

private:
    std::shared_ptr<const Mesh> Turn() const;
};

}  // namespace Corvane::KeldarFootball
