#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

enum class HelpWindowContext { Unknown, Season, UserProfileSeason, UserProfileTournament };

class IHelpWindowClient {
public:
    virtual ~IHelpWindowClient() = default;
    virtual void DialogHelpPopupHideCallback() = 0;
};

/// Explains a screen. Whoever asks shows the window first and hides it in his callback.
class HelpWindow : public GameWindow {
public:
    static void Describe(Type<HelpWindow>& type);
    void Setup(IHelpWindowClient* client, HelpWindowContext context);
    bool IsUp() const { return isUp; }
    /// Keeps everybody's own opacity.
    void ChangeHelpColors(Color color);
    void Cancel();
    void HideFinished();
    void OnStart() override;

private:
    Ref<Animator> animator;
    std::vector<Ref<Text>> confirmTexts;
    std::vector<Ref<Image>> confirmImages;
    Ref<Canvas> seasonGroup, userProfileGroup;
    Ref<IHelpWindowClient> client;
    bool isUp = false;
};

}  // namespace Corvane::KeldarFootball
