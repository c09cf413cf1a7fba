#pragma once

#include "engine/ui/Pointer.h"
#include "game/menu/pieces/Landscape.h"

namespace Corvane::KeldarFootball {

class NodeMap;

/// An item on a map that can be tapped, such as a level, a match or a trophy.
class NodeMapNode : public Component, public ClickHandler {
public:
    static void Describe(Type<NodeMapNode>&) {}

    /// The node's ID in the mode's catalogue and progress; 0 if it can't be tapped.
    int Id() const { return id; }
    void Join(NodeMap& owner, int nodeId);
    /// Where lines begin and end, in map coordinates.
    Vec2 MapPosition() const { return GetObject().GetRect()->PivotInParent(); }
    /// Whether any of its corners is on the screen.
    bool IsVisible() const;

    std::vector<Ref<Ribbon>> lines;  ///< that lead to this node

    void OnPointerClick(const PointerEvent&) override;

protected:
    void SetId(int value) { id = value; }

private:
    Ref<NodeMap> map;
    int id = 0;
};

}  // namespace Corvane::KeldarFootball
