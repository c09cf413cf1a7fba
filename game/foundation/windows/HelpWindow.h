#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

enum class HelpWindowContext { Unknown, Season, UserProfileSeason, UserProfileTournament };

/// A dialog that explains the current screen. Call Show first, then Setup.
class HelpWindow : public GameWindow {
public:
    static void Describe(Type<HelpWindow>& type);
    void Setup(HelpWindowContext context);
    bool IsUp() const { return isUp; }
    /// Changes the colour of all texts and images, but keeps their opacity.
    void ChangeHelpColors(Color color);
    void Cancel();
    void HideFinished();
    void OnStart() override;

private:
    Ref<Animator> animator;
    std::vector<Ref<Text>> confirmTexts;
    std::vector<Ref<Image>> confirmImages;
    Ref<Canvas> seasonGroup, userProfileGroup;
    bool isUp = false;
};

}  // namespace Corvane::KeldarFootball
