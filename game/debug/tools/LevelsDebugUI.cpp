#include "game/debug/tools/LevelsDebugUI.h"

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/debug/tools/DeveloperTools.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<LevelsDebugInfo> kLevelsDebugInfo;
const Register<LevelsDebugUI> kLevelsDebugUI;

class LevelsDebugMenu final : public MenuMode {
public:
    LevelsDebugMenu() { name = "levels-debug", title = "gamemode_levels_debug", backTarget = "events"; }
};
const Registration<MenuMode, LevelsDebugMenu> kLevelsDebugMenu;

// From the left edge and the vertical centre of the map.
constexpr float kFirstX = 260, kStep = 260, kBehindLast = 1000;
Vec2 PlaceOnRoad(float node) { return {kFirstX + kStep * node, -190 + 120 * std::sin(Radians(70 * node))}; }

const DailyChallengeDefinition* LevelOf(const NodeMapNode& node) {
    return Database::Get<DailyChallengeDatabase>().GetLevelDataById(node.Id());
}

bool CanBePlayed(const DailyChallengeDefinition& level) {
    const PratciseDefinition* drill = Database::Get<PratciseDatabase>().GetPratciseById(level.pratciseId);
    return level.type != LevelChallengeType::Unknown && drill && drill->data.IsValid();
}

}  // namespace

void LevelsDebugInfo::Describe(Type<LevelsDebugInfo>& type) { type.Base<CareerModeInfoWindow>(); }

void LevelsDebugInfo::Setup(const DailyChallengeDefinition& level) {
    ShowLevel(level);
    SetButton("pratcise_play", CanBePlayed(level));
}

void LevelsDebugUI::Describe(Type<LevelsDebugUI>& type) {
    type.Base<NodeMap>();
    type.Fields<&LevelsDebugUI::levels>();
    type.Field("info", &LevelsDebugUI::levelInfo);
}

// ---- Map ----

/// Scrolls to the level played last. Without the developer tools, the events menu would have no button for this screen.
void LevelsDebugUI::SetupMode() {
    DeveloperTools::EnableForThisRun();
    NodeMap::SetupMode();
    MakeNodes();
    PlantThings();
    GameInfo& last = GameInfo::Instance();
    last.careerAnim = false;  // unlocked levels are not animated here
    const NodeMapNode* played = GetNodeById(last.pratciseId);
    if (!Nodes().empty()) SetScroll(played ? *played : *Nodes().front());
    UpdateTexts();
}

void LevelsDebugUI::MakeNodes() {
    for (const int id : levels) {
        const Vec2 place = PlaceOnRoad(float(Nodes().size()));
        static_cast<LevelsDebugNode&>(AddNode("debug/level", id, place)).Setup();
    }
    const float count = float(levels.size());
    std::vector<Vec2> way;
    for (float at = -2; at <= count + 3; at += 0.125f) way.push_back(PlaceOnRoad(at));
    road->SetPath(std::move(way));
    Rect& content = *scrollMain->ContentObject()->GetRect();
    content.SetSize({PlaceOnRoad(count - 1).x + kBehindLast, content.Size().y});
}

/// Adds decorations beside the road, but not behind nodes or their labels.
void LevelsDebugUI::PlantThings() {
    std::vector<Area> taken;
    for (const Ref<NodeMapNode>& node : Nodes()) taken.push_back({node->MapPosition() - Vec2(120, 130), Vec2(240)});
    Plant(taken);
}

void LevelsDebugUI::UpdateTexts() {
    for (const Ref<NodeMapNode>& node : Nodes()) static_cast<LevelsDebugNode&>(*node).UpdateLabel(LevelOf(*node));
    if (Selected()) SetDetails(*Selected());
}

// ---- Selected level ----

bool LevelsDebugUI::SetDetails(NodeMapNode& node) {
    const DailyChallengeDefinition* level = LevelOf(node);
    if (level) levelInfo->Setup(*level);
    return level;
}

void LevelsDebugUI::PlayClicked() {
    const DailyChallengeDefinition* level = Selected() ? LevelOf(*Selected()) : nullptr;
    if (!level) return;
    AudioManager::Click();
    if (!CanBePlayed(*level)) return;
    GameInfo& next = GameInfo::Instance();
    next.ResetGame();
    next.SetLevelsDebugGame(level->id);
    Menu().PlayPratciseClicked(false);
}

}  // namespace Corvane::KeldarFootball
