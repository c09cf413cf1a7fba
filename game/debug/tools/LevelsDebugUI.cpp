#include "game/debug/tools/LevelsDebugUI.h"

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/debug/tools/DeveloperTools.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<LevelsDebugInfo> kLevelsDebugInfo;
const ComponentRegistration<LevelsDebugUI> kLevelsDebugUI;

class LevelsDebugMenu final : public MenuMode {
public:
    LevelsDebugMenu() { name = "levels-debug", titleKey = "gamemode_levels_debug", backScreenName = "events"; }
};
const Registration<MenuMode, LevelsDebugMenu> kLevelsDebugMenu;

// The x position of the first node, the distance between nodes, and the margin after the last node, in layout units.
constexpr float kFirstX = 260, kNodeDistance = 260, kEndMargin = 1000;
Vec2 RoadPosition(float node) { return {kFirstX + kNodeDistance * node, -190 + 120 * std::sin(Radians(70 * node))}; }

const DailyChallengeDefinition* LevelOf(const MapNode& node) {
    return Database::Get<DailyChallengeDatabase>().GetLevelDataById(node.Id());
}

bool CanBePlayed(const DailyChallengeDefinition& level) {
    const PratciseDefinition* drill = Database::Get<PratciseDatabase>().GetPratciseById(level.pratciseId);
    return level.type != LevelChallengeType::Unknown && drill && drill->data.Exists();
}

}  // namespace

void LevelsDebugInfo::Describe(Type<LevelsDebugInfo>& type) { type.Base<CareerModeInfoWindow>(); }

void LevelsDebugInfo::Setup(const DailyChallengeDefinition& level) {
    ShowLevel(level);
    SetButton("pratcise_play", CanBePlayed(level));
}

void LevelsDebugUI::Describe(Type<LevelsDebugUI>& type) {
    type.Base<MapScreen>();
    type.Fields<&LevelsDebugUI::levels>();
    type.Field("info", &LevelsDebugUI::levelInfo);
}

// ---- Map ----

/// Creates the map and scrolls to the last level played. Also enables the developer tools, because they add the button
/// that opens this map.
void LevelsDebugUI::SetupMode() {
    DeveloperTools::EnableForThisRun();
    MapScreen::SetupMode();
    CreateNodes();
    AddDecorations();
    GameInfo& info = GameInfo::Instance();
    info.mapUpdate = {};  // unlocked levels are not animated on this map
    const MapNode* lastLevel = GetNodeById(info.pratciseId);
    if (!Nodes().empty()) SetScroll(lastLevel ? *lastLevel : *Nodes().front());
    UpdateTexts();
}

void LevelsDebugUI::CreateNodes() {
    for (const int id : levels) {
        const Vec2 position = RoadPosition(float(Nodes().size()));
        static_cast<LevelsDebugNode&>(AddNode("debug/level", id, position)).Setup();
    }
    const float count = float(levels.size());
    std::vector<Vec2> path;
    for (float node = -2; node <= count + 3; node += 0.125f) path.push_back(RoadPosition(node));
    road->SetPath(std::move(path));
    LayoutRect& content = *scrollMain->ContentObject()->GetLayoutRect();
    content.SetSize({RoadPosition(count - 1).x + kEndMargin, content.Size().y});
}

/// Scatters decorations along the path, without overlapping nodes or their labels.
void LevelsDebugUI::AddDecorations() {
    std::vector<Rect> occupied;
    for (const Ref<MapNode>& node : Nodes()) occupied.push_back({node->MapPosition() - Vec2(120, 130), Vec2(240)});
    ScatterScenery(occupied);
}

void LevelsDebugUI::UpdateTexts() {
    for (const Ref<MapNode>& node : Nodes()) static_cast<LevelsDebugNode&>(*node).UpdateLabel(LevelOf(*node));
    if (SelectedNode()) ShowDetails(*SelectedNode());
}

// ---- Selected level ----

bool LevelsDebugUI::ShowDetails(MapNode& node) {
    const DailyChallengeDefinition* level = LevelOf(node);
    if (level) levelInfo->Setup(*level);
    return level;
}

void LevelsDebugUI::PlayClicked() {
    const DailyChallengeDefinition* level = SelectedNode() ? LevelOf(*SelectedNode()) : nullptr;
    if (!level) return;
    AudioManager::PlayClickSound();
    if (!CanBePlayed(*level)) return;
    GameInfo& info = GameInfo::Instance();
    info.ResetGame();
    info.SetLevelsDebugGame(level->id);
    Menu().PlayPratciseClicked(false);
}

}  // namespace Corvane::KeldarFootball
