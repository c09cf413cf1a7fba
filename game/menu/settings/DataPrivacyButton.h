#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Opens the page with the privacy policy. When the player comes back from there, the settings from afar are fetched
/// anew, since he may have changed something.
class DataPrivacyButton : public Button {
public:
    static void Describe(Type<DataPrivacyButton>& type) { type.Base<Button>(); }
    void OpenDataPrivacyUrl();
    void OnFocus(bool hasFocus) override;

private:
    bool urlOpened = false;
};

}  // namespace Corvane::KeldarFootball
