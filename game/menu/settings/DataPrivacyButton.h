#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Opens the web page with the privacy policy. When the player returns, fetches the remote settings again, because the
/// player may have changed them on that page.
class DataPrivacyButton : public Button {
public:
    static void Describe(Type<DataPrivacyButton>& type) { type.Base<Button>(); }
    void OpenDataPrivacyUrl();
    void OnFocus(bool hasFocus) override;

private:
    bool urlOpened = false;
};

}  // namespace Corvane::KeldarFootball
