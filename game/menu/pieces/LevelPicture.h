#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A level seen from above: the pitch, its zones, and the footballers with the directions in which they look. Read from
/// the level's template.
class LevelPicture : public Graphic {
public:
    static void Describe(Type<LevelPicture>& type) { type.Base<Graphic>(); }

    /// Shows an empty pitch if the level has no template yet.
    void Show(std::string_view levelTemplate);

    void Paint(PaintList& list, Color tint) const override;

    /// In units of the pitch: x is along its length, y across.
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
