#pragma once

#include "game/foundation/widgets/InputDelay.h"
#include "game/menu/app/GameMode.h"
#include "game/menu/pieces/MapNode.h"

namespace Corvane::KeldarFootball {

/// Animation settings of a map. Speeds are the inverse of the duration, so an animation with speed 2 takes half a
/// second.
struct MapAnimationSettings {
    static void Describe(Type<MapAnimationSettings>& type);
    float panelOpenX = -50, panelClosedX = 750, panelSpeed = 3;
    float scrollSpeed = 4;
    bool isScrollEased = false;  ///< eases in and out instead of scrolling linearly
    Vec2 ringScale{2, 2.2f};     ///< smallest and largest scale of the ring around the selected node
    float lineSpeed = 2;         ///< for the line that grows towards a newly unlocked node
};

/// Base class for game modes whose levels are nodes on a scrolling map. Tapping a node opens a panel that describes it.
/// When a level is won or a trophy is claimed, the next node is unlocked with an animation. Derived classes create the
/// nodes and fill in the panel:
///
///     "CupUI": { "canvas": ".", "map": "Map", "layers": ["Far", "Near"], "line": "Map/Content/Line", ...
class MapScreen : public GameMode {
public:
    static void Describe(Type<MapScreen>& type);

    // ---- Selection ----

    /// Selects a node, or deselects it if it is already selected. `isRequestedByPlayer` is false if the map selects the
    /// node automatically.
    void NodeClicked(MapNode* node, bool isRequestedByPlayer = false);
    /// Closes the panel and deselects its node. Called when the player taps the map outside all nodes.
    void ScrollViewClicked();
    void CloseDetailWindow() { ScrollViewClicked(); }
    virtual void PlayClicked() {}
    bool DescriptionIsOpen() const { return opened; }
    MapNode* SelectedNode() const { return selectedNode; }

    // ---- Map ----

    const std::vector<Ref<MapNode>>& Nodes() const { return nodes; }
    MapNode* GetNodeById(int id) const;
    /// Whether a node is being unlocked, the panel is sliding, or the map is scrolling automatically.
    bool IsAnimating() const override { return MenuScreen::IsAnimating() || isUnlocking || opening || scrolling; }
    bool BlocksInput() const override { return isUnlocking; }

    void SetupMode() override;
    void Show() override;
    void Hide() override;
    void ResetWindow() override;
    bool CloseTopLayer() override;
    void Update() override;

protected:
    // ---- Overridden by modes ----

    /// Fills in the panel that describes a node. Returns false if the node has no description, so that it can't be
    /// selected.
    virtual bool ShowDetails(MapNode& /*node*/) { return false; }
    /// The index of the selection ring for this type of node.
    virtual size_t SelectionRingIndexOf(const MapNode& /*node*/) const { return 0; }
    virtual void UpdateNode(MapNode& /*node*/) {}
    /// The points of the line between two nodes. By default, the line is straight.
    virtual std::vector<Vec2> PathBetween(Vec2 from, Vec2 to) const { return {from, to}; }
    /// Plays an animation before the next nodes are unlocked, for example to count new stars.
    virtual Routine PlayRewardAnimation(MapNode& /*node*/) { co_return; }

    // ---- Used by modes ----

    MapNode& AddNode(std::string_view templateName, int id, Vec2 position);
    void AddLine(const MapNode& from, MapNode& to, bool isCompleted);
    /// Scatters scenery across the map. Keeps the road, the `occupiedAreas` and the `paths` clear.
    void ScatterScenery(std::span<const Rect> occupiedAreas, std::vector<const Polyline*> paths = {});
    void Deselect();
    /// Deselects the current node, so that it isn't selected again when the player returns from the shop.
    void DeselectAndForget();
    void ForceCloseDescription();
    /// Scrolls to a node immediately. To animate the scrolling, use SetScrolling.
    void SetScroll(const MapNode& target);
    void SetScrolling(const MapNode& target);
    /// Unlocks nodes with an animation once the map is visible, and then selects `next`. `completedNode` is the node
    /// whose completion unlocked them, or nullptr.
    void UnlockNodes(Ref<MapNode> completedNode, std::vector<Ref<MapNode>> unlocked, Ref<MapNode> next);

    MapAnimationSettings motion;
    Ref<ScrollView> scrollMain;
    Ref<Polyline> road;

private:
    Routine AnimateUnlock(Ref<MapNode> completedNode, std::vector<Ref<MapNode>> unlocked, Ref<MapNode> next);
    bool IsMapVisible() const { return !IsHidden() && !blockAnimation; }
    /// The scroll position (0 to 1) at which the node is in the free space beside the panel.
    float ScrollPositionFor(const MapNode& target) const;
    void UpdateParallax(Vec2 position);
    void SlidePanel(float dt);
    void FocusScroll(float dt);
    void PulseRing() const;

    /// The background layers for parallax scrolling. Wider layers scroll faster.
    std::vector<Ref<Object>> scrollParallaxes;
    Ref<Object> dragImage;               ///< the position that a selected node is scrolled to
    Ref<Object> descriptionWindow;       ///< slides in from the right
    std::vector<Ref<Object>> selectors;  ///< selection rings, one per type of node
    Ref<Object> linePrefab;
    Ref<ScatteredScenery> scenery;
    std::vector<Ref<MapNode>> nodes;  ///< in the order of the road

    Ref<MapNode> selectedNode;
    bool wasSelectedByPlayer = false;  ///< the node was selected by a tap, not automatically
    InputDelay inputDelay;             ///< true once the player has had time to notice the selection
    Ref<Object> activeSelector;
    /// `opening` is true while the panel slides in or out. `opened` is true while the panel is open or slides in.
    bool opening = false, opened = false;
    float timer = 1;  ///< position of the panel: 1 closed, 0 open
    bool scrolling = false;
    float scrollTimer = 0, scrollStart = 0, scrollEnd = 0;
    bool isUnlocking = false;
};

/// The scroll view of a map. Closes the panel when the player taps outside all nodes.
class MapScrollView : public ScrollView, public ClickHandler {
public:
    static void Describe(Type<MapScrollView>& type) { type.Base<ScrollView>(); }
    void OnPointerClick(const PointerEvent& event) override;
};

}  // namespace Corvane::KeldarFootball
