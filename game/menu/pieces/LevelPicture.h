#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A level seen from above: the pitch, its zones, and the footballers with their viewing directions. The picture is
/// created from the level's template.
class LevelPicture : public Graphic {
public:
    static void Describe(Type<LevelPicture>& type) { type.Base<Graphic>(); }

    /// Shows an empty pitch if the level has no template.
    void Show(std::string_view levelTemplate);

    void Paint(PaintList& list, Color tint) const override;

    /// In pitch coordinates: x is along the length, y across.
    struct Zone {
        Vec2 at, size;
    };
    enum class Side { Mine, Opponent, Dummy };
    struct Footballer {
        Vec2 at;
        float yaw;
        Side side;
    };
    const std::vector<Zone>& Zones() const { return zones; }
    const std::vector<Footballer>& Men() const { return men; }

private:
    void Read(const Json& object, Vec2 origin, float yaw);
    void Frame();

    std::vector<Zone> zones;
    std::vector<Footballer> men;
    Area shown;  ///< the part of the pitch that the picture shows
};

}  // namespace Corvane::KeldarFootball
