#include "game/foundation/texts/LocalizedText.h"

#include "engine/base/Text.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<LocalizedUIText> kLocalizedUIText;
const ComponentRegistration<LocalizedTextMesh> kLocalizedTextMesh;
const ComponentRegistration<TapToButton> kTapToButton;
}  // namespace

void LocalizedUIText::Describe(Type<LocalizedUIText>& type) {
    type.Field("text", &LocalizedUIText::text).MarkOptional();
    type.Field("key", &LocalizedUIText::localizationKey);
}

void LocalizedUIText::OnCreate() {
    if (!text) text = GetObject().Get<Engine::Text>();
    LanguageChanged();
}

void LocalizedUIText::OnEnable() {
    Loc::LanguageChanged.Subscribe<&LocalizedUIText::LanguageChanged>(this);
    LanguageChanged();
}

void LocalizedUIText::OnDisable() { Loc::LanguageChanged.Unsubscribe<&LocalizedUIText::LanguageChanged>(this); }

void LocalizedUIText::LanguageChanged() {
    if (!localizationKey.empty() && text) text->SetContent(FormatText(Loc::Get(localizationKey)));
}

std::string LocalizedTextMesh::FormatText(std::string_view localizedText) const {
    return ToUpper(localizedText, Loc::CurrentLanguageLabel());
}

void TapToButton::Describe(Type<TapToButton>& type) {
    type.Base<LocalizedUIText>();
    type.Field("background", &TapToButton::bgGradient).MarkOptional();
}

void TapToButton::LanguageChanged() {
    LocalizedUIText::LanguageChanged();
    if (!bgGradient || !Text()) return;
    LayoutRect& rect = bgGradient->AddLayoutRect();
    rect.SetSize({Text()->PreferredWidth() + kMargin, rect.Size().y});
}

}  // namespace Corvane::KeldarFootball
