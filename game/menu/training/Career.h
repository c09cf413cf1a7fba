#pragma once

#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/menu/pieces/MapScreen.h"
#include "game/menu/training/CareerDetailWindow.h"
#include "game/menu/training/CareerNode.h"
#include "game/menu/training/XpBar.h"

namespace Corvane::KeldarFootball {

/// The training map, with a node for each level, match and trophy along a road. Replaces the home screen until the
/// player has claimed the last trophy.
class Career : public MapScreen {
public:
    static void Describe(Type<Career>& type);

    /// Creates the map from the saved progress. Newly unlocked nodes look locked until their unlock animation plays.
    void Setup(CareerProgress& careerProgress);
    /// Called when the player has chosen a club. Completes the node for this choice.
    void UpdateSelectedTeam();

    /// The node to which the map scrolled when it was opened.
    const CareerNode* FocusedNode() const { return focusedNode; }
    /// Whether the node is unlocked but not yet completed.
    bool IsOpen(const CareerNode& node) const { return node.State() == NodeState::Open; }

    void PlayClicked() override;
    /// Selects the next open node. Trophies come first.
    void FocusClicked();
    void ChooseKitClicked();

    void Show() override;
    void ResetWindow() override;
    void UpdateTexts() override;
    void Update() override;

protected:
    bool ShowDetails(MapNode& node) override;
    size_t SelectionRingIndexOf(const MapNode& node) const override;
    void UpdateNode(MapNode& node) override;
    std::vector<Vec2> PathBetween(Vec2 start, Vec2 end) const override;

private:
    // Functions that create and update the map, implemented in CareerMap.cpp.
    void CreateNodes();
    void AddScenery();
    void AddMissingProgressNodes();
    void ShowLastResult();
    Routine AnimateXpBar(bool hasGainedXp);
    const CareerNode* FindNextNode() const;
    void ScrollToFocusedNode();
    CareerNode* FindNode(int id) const { return static_cast<CareerNode*>(GetNodeById(id)); }
    template <class Function>
    void ForEachNode(Function&& function) const {
        for (const Ref<MapNode>& node : Nodes()) function(static_cast<CareerNode&>(*node));
    }

    // Functions for levels, trophies and the choice of a club, implemented in Career.cpp.
    const PratciseDefinition* LevelOf(const CareerNode& node) const;
    const PratciseMatchDefinition* MatchOf(const CareerNode& node) const;
    void ShowMatch(const PratciseMatchDefinition& match);
    void PlayLevel(const CareerNode& node);
    void ClaimTrophy(CareerNode& node);
    /// Saves a node as completed, then unlocks the next nodes with an animation.
    void CompleteNode(CareerNode& node);
    std::vector<int> UnlockSpecialNodes(int trophyId);

    CareerProgress* progress = nullptr;
    Ref<const CareerNode> focusedNode;
    bool shouldShowNextNode = false;  ///< the next time it is shown, the map scrolls to the next open node
    Ref<CareerDetailWindow> details;
    Ref<Object> focusButton;  ///< shown if there are open levels or trophies, but none of them is visible on the screen
    Ref<Object> kitButton;    ///< shown once the player has chosen a club
    Ref<XpBar> xpBar;
};

}  // namespace Corvane::KeldarFootball
