#pragma once

#include "game/menu/app/MenuScreen.h"

namespace Corvane::KeldarFootball {

/// The help screen: the controls, the version, and credits for third-party work.
class Help : public MenuScreen {
public:
    static void Describe(Type<Help>& type);
    void UpdateTexts() override;

private:
    Ref<Text> versionText;
};

}  // namespace Corvane::KeldarFootball
