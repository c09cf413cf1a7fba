#include "game/menu/pieces/NodeMap.h"

#include "engine/scene/Camera.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<NodeMapScroll> kNodeMapScroll;

/// Oscillates linearly between 0 and `length`.
float PingPong(double time, float length) {
    return length - float(std::abs(std::fmod(time, 2.0 * double(length)) - double(length)));
}

}  // namespace

void NodeMapMotion::Describe(Type<NodeMapMotion>& type) {
    type.Fields<&NodeMapMotion::panelOpenX, &NodeMapMotion::panelClosedX, &NodeMapMotion::panelSpeed,
                &NodeMapMotion::scrollSpeed, &NodeMapMotion::isScrollEased, &NodeMapMotion::ringScale,
                &NodeMapMotion::lineSpeed>();
}

void NodeMap::Describe(Type<NodeMap>& type) {
    type.Base<GameMode>();
    type.Field("map", &NodeMap::scrollMain);
    type.Field("layers", &NodeMap::scrollParallaxes);
    type.Field("focus", &NodeMap::dragImage);
    type.Field("panel", &NodeMap::descriptionWindow);
    type.Field("rings", &NodeMap::selectors);
    type.Field("line", &NodeMap::linePrefab);
    type.Fields<&NodeMap::motion, &NodeMap::road, &NodeMap::scenery>();
    type.Action("PlayClicked", &NodeMap::PlayClicked);
    type.Action("CloseDetailWindow", &NodeMap::CloseDetailWindow);
}

// ---- Nodes and lines ----

void MapNode::Init(NodeMap& owner, int nodeId) {
    map = &owner;
    id = nodeId;
}

bool MapNode::IsVisible() const {
    const Area screen{Vec2(0), GetWorld().GetService<Screen>().size}, own = GetObject().GetRect()->LocalArea();
    const auto isSeen = [&](Vec2 share) {
        return screen.Contains(RectToScreen(GetObject(), own.min + own.size * share));
    };
    return isSeen({0, 0}) || isSeen({0, 1}) || isSeen({1, 0}) || isSeen({1, 1});
}

void MapNode::OnPointerClick(const PointerEvent&) {
    if (map) map->NodeClicked(this, true);
}

MapNode& NodeMap::AddNode(std::string_view templateName, int id, Vec2 position) {
    Object& object = *GetWorld().Spawn(templateName, scrollMain->ContentObject());
    object.SetName(std::to_string(id));
    object.GetRect()->SetPosition(position);
    auto& node = *object.Get<MapNode>();
    node.Init(*this, id);
    nodes.push_back(&node);
    return node;
}

void NodeMap::ScatterScenery(std::span<const Area> occupiedAreas, std::vector<const Polyline*> paths) {
    paths.push_back(road);
    const Vec2 offset(scrollMain->ContentObject()->PointToLocal(scenery->GetObject().PointToWorld(kZero)));
    scenery->Scatter([&](const Area& area) {
        const Area mapArea{area.min + offset, area.size};
        return std::ranges::none_of(occupiedAreas, [&](const Area& other) { return Intersects(mapArea, other); }) &&
               std::ranges::none_of(paths, [&](const Polyline* path) { return path->Intersects(mapArea); });
    });
}

MapNode* NodeMap::GetNodeById(int id) const {
    const auto found = std::ranges::find_if(nodes, [id](const Ref<MapNode>& node) { return node->Id() == id; });
    return found == nodes.end() ? nullptr : found->Get();
}

void NodeMap::AddLine(const MapNode& from, MapNode& to, bool isCompleted) {
    Object& line = GetWorld().Clone(*linePrefab, linePrefab->Parent());
    auto& polyline = *line.Get<Polyline>();
    polyline.SetPath(PathBetween(from.MapPosition(), to.MapPosition()));
    polyline.completedFraction = isCompleted ? 1 : 0;
    line.SetSiblingIndex(linePrefab->SiblingIndex());
    line.SetActive(true);
    to.incomingLines.push_back(&polyline);
}

// ---- Window ----

void NodeMap::SetupMode() {
    scrollMain->positionChanged.Subscribe<&NodeMap::UpdateParallax>(this);
    linePrefab->SetActive(false);
    for (const Ref<Object>& ring : selectors) ring->SetActive(false);
    ForceCloseDescription();
}

/// Shows the map and restores the previous selection, for example after a visit to the shop.
void NodeMap::Show() {
    GameMode::Show();
    const PreviousContext& context = Menu().PreviousSelectedContext;
    MapNode* node = context.isTeamSelection ? nullptr : GetNodeById(context.id);
    if (!node) return;
    Deselect();
    SetScroll(*node);
    NodeClicked(node);
}

void NodeMap::Hide() {
    Deselect();
    ForceCloseDescription();
    GameMode::Hide();
}

void NodeMap::ResetWindow() { Deselect(); }

/// Closes the details panel if the player has opened it. A panel that opened automatically stays open.
bool NodeMap::CloseTopLayer() {
    const bool canClose = opened && wasSelectedByTap;
    if (canClose) ScrollViewClicked();
    return canClose;
}

void NodeMap::Update() {
    if (IsHidden()) return;
    SlidePanel(DeltaTime());
    FocusScroll(DeltaTime());
    PulseRing();
}

// ---- Selection ----

void NodeMap::NodeClicked(MapNode* node, bool isRequestedByPlayer) {
    if (!node || node->Id() == 0 || isUnlocking || opening) return;
    if (node == selectedNode) return inputDelay ? ScrollViewClicked() : void();
    if (!ShowDetails(*node)) return;
    Deselect();
    selectedNode = node;
    wasSelectedByTap = isRequestedByPlayer;
    inputDelay.Begin();
    activeSelector = selectors[SelectionRingIndexOf(*node)];
    activeSelector->SetParent(&node->GetObject(), false);
    activeSelector->SetSiblingIndex(0);
    activeSelector->SetActive(true);
    if (!std::exchange(opened, true)) opening = true;
    SetScrolling(*node);
    Menu().PreviousSelectedContext.SetIDs(node->Id(), 0);
    AudioManager::PlayClickSound();
}

void NodeMap::ScrollViewClicked() {
    if (!opened || opening) return;
    opened = false;
    opening = true;
    DeselectPermanently();
    AudioManager::PlayClickSound();
}

void NodeMap::Deselect() {
    if (activeSelector) activeSelector->SetActive(false);
    activeSelector = nullptr;
    selectedNode = nullptr;
}

void NodeMap::DeselectPermanently() {
    Deselect();
    Menu().PreviousSelectedContext.Default();
}

// ---- Panel ----

void NodeMap::ForceCloseDescription() {
    opening = opened = false;
    timer = 1;
    descriptionWindow->GetRect()->SetPosition({motion.panelClosedX, descriptionWindow->GetRect()->Position().y});
    descriptionWindow->SetActive(false);
}

void NodeMap::SlidePanel(float dt) {
    if (!opening) return;
    timer = Clamp01(timer + (opened ? -dt : dt) * motion.panelSpeed);
    opening = timer != (opened ? 0.0f : 1.0f);
    const float x = Lerp(motion.panelOpenX, motion.panelClosedX, timer);
    descriptionWindow->GetRect()->SetPosition({x, descriptionWindow->GetRect()->Position().y});
    descriptionWindow->SetActive(opened || opening);
}

void NodeMap::PulseRing() const {
    if (!activeSelector) return;
    const Vec2 range = motion.ringScale;
    const float scale = range.x + PingPong(0.5 * GetWorld().clock.Time(), range.y - range.x);
    activeSelector->SetLocalScale({scale, scale, 1});
}

// ---- Scrolling ----

float NodeMap::ScrollPositionFor(const MapNode& target) const {
    const LayoutRect& view = *scrollMain->GetObject().GetRect();
    const LayoutRect& content = *scrollMain->ContentObject()->GetRect();
    const float scrollRange = content.Size().x - view.Size().x;
    const float left = target.MapPosition().x - content.LocalArea().min.x;
    const float panelOffset = dragImage->GetRect()->PivotInParent().x + view.LocalArea().min.x;
    return scrollRange > 0 ? Clamp01((left + panelOffset) / scrollRange) : 0;
}

void NodeMap::SetScroll(const MapNode& target) {
    scrolling = false;
    scrollMain->SetEnabled(true);
    scrollMain->SetNormalizedPosition({ScrollPositionFor(target), 1});
    UpdateParallax(scrollMain->NormalizedPosition());
}

/// Scrolls to a node with an animation. Meanwhile, the player can't drag the map.
void NodeMap::SetScrolling(const MapNode& target) {
    scrollStart = scrollMain->NormalizedPosition().x;
    scrollEnd = ScrollPositionFor(target);
    scrollTimer = 0;
    scrolling = true;
    scrollMain->SetEnabled(false);
}

void NodeMap::FocusScroll(float dt) {
    if (!scrolling) return;
    scrollTimer = std::min(scrollTimer + dt * motion.scrollSpeed, 1.0f);
    const float share = motion.isScrollEased ? SmoothStep(std::sin(scrollTimer * kPi / 2)) : scrollTimer;
    scrollMain->SetNormalizedPosition({Lerp(scrollStart, scrollEnd, share), 1});
    UpdateParallax(scrollMain->NormalizedPosition());
    if (scrollTimer < 1) return;
    scrolling = false;
    scrollMain->SetEnabled(true);
}

void NodeMap::UpdateParallax(Vec2 position) {
    const float share = Clamp01(position.x);
    for (const Ref<Object>& layer : scrollParallaxes) {
        LayoutRect& rect = *layer->GetRect();
        const float scrollRange = rect.Size().x - scrollMain->GetObject().GetRect()->Size().x;
        rect.SetPosition({-share * std::max(scrollRange, 0.0f), rect.Position().y});
    }
}

void NodeMapScroll::OnPointerClick(const PointerEvent& event) {
    auto* map = GetObject().GetInParents<NodeMap>();
    if (map && !event.isDragging) map->ScrollViewClicked();
}

// ---- Unlocking nodes ----

void NodeMap::UnlockNodes(Ref<MapNode> completedNode, std::vector<Ref<MapNode>> unlocked, Ref<MapNode> next) {
    StartRoutine(AnimateUnlock(completedNode, std::move(unlocked), next));
}

Routine NodeMap::AnimateUnlock(Ref<MapNode> completedNode, std::vector<Ref<MapNode>> unlocked, Ref<MapNode> next) {
    isUnlocking = true;
    while (!IsMapVisible() || MenuScreen::IsAnimating()) co_await NextFrame();  // the player may be on another screen
    {
        const MenuGuard guard(Menu(), LoadingType::None);
        if (completedNode) UpdateNode(*completedNode);
        if (completedNode) co_await PlayRewardAnimation(*completedNode);
        for (float share = 0; share < 1 && !unlocked.empty();) {
            co_await NextFrame();
            share = std::min(share + DeltaTime() * motion.lineSpeed, 1.0f);
            for (const Ref<MapNode>& node : unlocked) {
                for (const Ref<Polyline>& line : node->incomingLines) line->completedFraction = share;
            }
        }
        for (const Ref<MapNode>& node : unlocked) UpdateNode(*node);
        if (!unlocked.empty()) AudioManager::Play(SoundType::CareerOpenNode);
    }
    isUnlocking = false;
    NodeClicked(next);
}

}  // namespace Corvane::KeldarFootball
