#pragma once

#include "game/foundation/widgets/Effects.h"
#include "game/foundation/windows/PratciseBubble.h"

namespace Corvane::KeldarFootball {

/// A tour of the home screen for new players, which explains the tiles, the career and the achievements. Each tap
/// continues with the next step. Currently, only debug tools start the tour.
class Onboarding : public Component, public ClickHandler {
public:
    static void Describe(Type<Onboarding>& type);
    /// Starts the onboarding if it was requested, and clears the request.
    static void StartIfRequested(Object& homeScreen);
    /// Requests the onboarding, which starts the next time the home screen is shown.
    static void Request(World& world);

    void OnStart() override;
    void OnPointerClick(const PointerEvent&) override { isTapped = true; }

private:
    Routine RunTour();
    Routine ShowMessage(std::string_view textKey, Ref<Object> highlightedTile = nullptr);
    Routine UnlockTiles();
    Routine AnimateBadge();
    Object* FindTile(std::string_view name) const;

    std::vector<std::string> tileNames;  ///< names of the tiles to unlock, in this order
    Ref<PratciseBubble> bubble;
    Ref<Object> shade, confetti;
    std::vector<Ref<Animator>> lockAnimators;
    Ref<Effects> badgeEffects;  ///< the badge on the achievements tile
    bool isTapped = false;
};

}  // namespace Corvane::KeldarFootball
