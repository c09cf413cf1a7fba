#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A top-down picture of a level, with the pitch, the trigger zones and the footballers. Created from the level's
/// template.
class LevelPicture : public Graphic {
public:
    static void Describe(Type<LevelPicture>& type) { type.Base<Graphic>(); }

    /// Shows a level, or an empty pitch if the level has no template.
    void ShowLevel(std::string_view levelTemplateName);

    void Paint(DrawList& list, Color tint) const override;

    /// A trigger zone in pitch coordinates: x runs along the pitch, y across it.
    struct TriggerZone {
        Vec2 center, size;
    };
    enum class FootballerType { Teammate, Opponent, Dummy };
    struct Footballer {
        Vec2 position;
        float yaw;
        FootballerType type;
    };
    const std::vector<TriggerZone>& TriggerZones() const { return triggerZones; }
    const std::vector<Footballer>& Footballers() const { return footballers; }

private:
    void ParseObject(const Json& object, Vec2 origin, float yaw);
    void FitVisibleArea();

    std::vector<TriggerZone> triggerZones;
    std::vector<Footballer> footballers;
    Rect visibleArea;  ///< the part of the pitch that the picture shows
};

}  // namespace Corvane::KeldarFootball
