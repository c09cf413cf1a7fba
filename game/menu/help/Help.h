#pragma once

#include "game/menu/app/MenuScreen.h"

namespace Corvane::KeldarFootball {

/// The controls in pictures, the version, and whose work the game stands on.
class Help : public MenuScreen {
public:
    static void Describe(Type<Help>& type);
    void UpdateTexts() override;

private:
    Ref<Text> versionText;
};

}  // namespace Corvane::KeldarFootball
