#pragma once

#include "engine/ui/Pointer.h"
#include "game/menu/pieces/Landscape.h"

namespace Corvane::KeldarFootball {

class MapScreen;

/// A node on a map, such as a level, a match or a trophy.
class MapNode : public Component, public ClickHandler {
public:
    static void Describe(Type<MapNode>&) {}

    /// The node's ID, or 0 if the node can't be selected.
    int Id() const { return id; }
    void Init(MapScreen& owner, int nodeId);
    /// The point at which lines connect to this node, in map coordinates.
    Vec2 MapPosition() const { return GetObject().GetLayoutRect()->PivotInParent(); }
    /// Whether any corner of the node is on the screen.
    bool IsVisible() const;

    std::vector<Ref<Polyline>> incomingLines;  ///< the lines that end at this node

    void OnPointerClick(const PointerEvent&) override;

protected:
    void SetId(int newId) { id = newId; }

private:
    Ref<MapScreen> map;
    int id = 0;
};

}  // namespace Corvane::KeldarFootball
