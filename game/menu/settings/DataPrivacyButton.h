#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Opens the privacy policy in the browser. When the player returns, reloads the remote settings, because they can be
/// changed on that page.
class DataPrivacyButton : public Button {
public:
    static void Describe(Type<DataPrivacyButton>& type) { type.Base<Button>(); }
    void OpenDataPrivacyUrl();
    void OnFocus(bool hasFocus) override;

private:
    bool urlOpened = false;
};

}  // namespace Corvane::KeldarFootball
