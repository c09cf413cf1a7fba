#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A top view of a level, created from the level's template. Shows the pitch, the level's trigger zones, and which way
/// the footballers face.
class LevelPicture : public Graphic {
public:
    static void Describe(Type<LevelPicture>& type) { type.Base<Graphic>(); }

    /// Shows an empty pitch if the level has no template.
    void Show(std::string_view levelTemplate);

    void Paint(PaintList& list, Color tint) const override;

    /// An area in pitch coordinates: x runs along the pitch, y across it.
    struct Zone {
        Vec2 center, size;
    };
    enum class Side { Own, Opponent, Dummy };
    struct Footballer {
        Vec2 position;
        float yaw;
        Side side;
    };
    const std::vector<Zone>& Zones() const { return zones; }
    const std::vector<Footballer>& Footballers() const { return footballers; }

private:
    void ParseObject(const Json& object, Vec2 origin, float yaw);
    void ChooseVisibleArea();

    std::vector<Zone> zones;
    std::vector<Footballer> footballers;
    Area visibleArea;  ///< the part of the pitch that the picture shows
};

}  // namespace Corvane::KeldarFootball
