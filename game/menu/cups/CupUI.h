#pragma once

#include "game/foundation/windows/Bublinka.h"
#include "game/foundation/windows/ConfirmWindow.h"
#include "game/menu/cups/CupGauge.h"
#include "game/menu/cups/CupInfo.h"
#include "game/menu/cups/CupNode.h"
#include "game/menu/cups/CupTiePanel.h"
#include "game/menu/pieces/MapScreen.h"

namespace Corvane::KeldarFootball {

/// The map of a cup, with the team selection, levels, matches and the trophy along a road.
class CupUI : public MapScreen, public IConfirmWindowClient {
public:
    static void Describe(Type<CupUI>& type);

    /// Creates the map from the saved progress. Newly unlocked nodes look locked until their unlock animation plays.
    void Setup(CupProgress& newProgress);
    /// Called when the player has chosen a team. Unlocks the next nodes with an animation.
    void UpdateSelectedTeam();

    void PlayClicked() override;
    void PreviewMatch() override;
    void ChooseKitClicked();

    void SetupMode() override;
    void UpdateTexts() override;
    void Show() override;
    void Update() override;
    void BackFromRewardScreen() override;

    void DialogConfirm(ConfirmWindowContext) override;

protected:
    bool ShowDetails(MapNode& node) override;
    size_t SelectionRingIndexOf(const MapNode& node) const override;
    void UpdateNode(MapNode& node) override;
    std::vector<Vec2> PathBetween(Vec2 start, Vec2 end) const override;
    Routine PlayRewardAnimation(MapNode& node) override;

private:
    // The map: CupMap.cpp
    void CreateNodes();
    void CreateTiePanels();
    void CreateLines();
    void AddScenery();
    /// Updates all nodes. Newly unlocked nodes look locked until their unlock animation plays.
    void UpdateNodes();
    void UpdateTiePanels();
    void AnimateNewNodes(CupNode* completedNode);
    void ShowLastResult();
    void ShowDefeatBubble(const CupNode& match);
    CupNode* FindNextNode() const;
    CupNode* FindNodeAfter(CupNode& played) const;
    void KeepGaugeInView();
    void UpdateMissingStarsReminder();
    CupNode* FindNode(int id) const { return dynamic_cast<CupNode*>(GetNodeById(id)); }
    template <class Function>
    void ForEachNode(Function&& function) const {
        for (const Ref<MapNode>& node : Nodes()) {
            if (auto* stop = dynamic_cast<CupNode*>(node.Get())) function(*stop);
        }
    }

    // Levels, team selection and trophy: CupUI.cpp
    void PlayLevel(const CupNode& node);
    void AskForRestart();
    void ChooseTeam();
    bool ClaimTrophy();

    CupProgress* progress = nullptr;
    float timeUntilMissingStarsReminder = 10;  ///< seconds until the next reminder of levels with stars left to win
    Ref<CupInfo> info;
    Ref<CupGauge> gauge;
    Vec2 gaugeXRange{0, 0};  ///< leftmost and rightmost position of the gauge within the safe area
    Ref<Bublinka> bublinka;
    Ref<Object> defeatAnchor;  ///< the object that the bubble about a defeat points at
    Ref<Object> kitButton;
    std::vector<Ref<CupTiePanel>> tiePanels;
    std::vector<Vec2> roadPoints;  ///< points along the road
    Vec2 gaugePosition{0, 0};      ///< position of the gauge on the map
    Ref<CupNode> lastPlayedNode;   ///< the node that the player has just played or claimed
    Ref<CupNode> lostMatch;  ///< the match that the player has just failed to win; cleared once the player is notified
    int starsBefore = 0, starsAfter = 0;  ///< the player's stars in the last level, before and after playing it
};

}  // namespace Corvane::KeldarFootball
