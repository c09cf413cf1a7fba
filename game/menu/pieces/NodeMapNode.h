#pragma once

#include "engine/ui/Pointer.h"
#include "game/menu/pieces/Landscape.h"

namespace Corvane::KeldarFootball {

class NodeMap;

/// A node on a map, such as a level, a match or a trophy.
class NodeMapNode : public Component, public ClickHandler {
public:
    static void Describe(Type<NodeMapNode>&) {}

    /// The node's ID in the mode's catalogue and progress; 0 if it can't be selected.
    int Id() const { return id; }
    void Attach(NodeMap& owner, int nodeId);
    /// The point where lines to and from the node end, in map coordinates.
    Vec2 MapPosition() const { return GetObject().GetRect()->PivotInParent(); }
    /// True if any corner of the node is on the screen.
    bool IsVisible() const;

    std::vector<Ref<Ribbon>> incomingLines;  ///< the lines that end at this node

    void OnPointerClick(const PointerEvent&) override;

protected:
    void SetId(int value) { id = value; }

private:
    Ref<NodeMap> map;
    int id = 0;
};

}  // namespace Corvane::KeldarFootball
