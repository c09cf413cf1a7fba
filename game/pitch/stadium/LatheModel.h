#pragma once

#include "engine/draw/Models.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A surface of revolution, such as a trophy or its base, with optional handles.
class LatheModel : public Model {
public:
    static void Describe(Type<LatheModel>& type);
    std::vector<Vec2> rings;   ///< radius and height along the outline; a duplicate point makes a sharp edge
    std::vector<Vec2> handle;  ///< points along the right handle; the left handle is mirrored
    float handleRadius = 0.04f;

    void OnCreate() override;

private:
    std::shared_ptr<const Mesh> BuildMesh() const;
};

}  // namespace Corvane::KeldarFootball
