#include "game/menu/help/Help.h"

#include "engine/base/Format.h"
#include "game/foundation/basics/Settings.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MenuEntry.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<Help> kHelp;

class HelpMenu final : public MenuEntry {
public:
    HelpMenu() { name = "help", titleKey = "menu_help", context = MenuContext::Help; }
};

const Registration<MenuEntry, HelpMenu> kHelpMenu;

}  // namespace

void Help::Describe(Type<Help>& type) {
    type.Base<MenuScreen>();
    type.Field("version", &Help::versionText);
}

void Help::UpdateTexts() {
    versionText->SetContent(Format("{0} {1}", Loc::Get("label_version"), Settings::Get().version));
}

}  // namespace Corvane::KeldarFootball
