#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A level from above: the grass, its zones, and everybody who stands there, with the way that he looks. All of it
/// comes from the level's own template.
class LevelPicture : public Graphic {
public:
    static void Describe(Type<LevelPicture>& type) { type.Base<Graphic>(); }

    /// An empty pitch for a level that is not built yet.
    void Show(std::string_view levelTemplate);

    void Paint(PaintList& list, Color tint) const override;

    /// In units of the pitch; x along it, y across.
    struct Zone {
        Vec2 at, size;
    };
    enum class Side { Mine, Opponent, Dummy };
    struct Man {
        Vec2 at;
        float yaw;
        Side side;
    };
    const std::vector<Zone>& Zones() const { return zones; }
    const std::vector<Man>& Men() const { return men; }

private:
    void Read(const Json& object, Vec2 origin, float yaw);
    void Frame();

    std::vector<Zone> zones;
    std::vector<Man> men;
    Area shown;  ///< the part of the pitch that the picture shows
};

}  // namespace Corvane::KeldarFootball
