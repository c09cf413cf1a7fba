#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

/// Displays the localized text for a key, in the current language.
class LocalizedUIText : public Component {
public:
    static void Describe(Type<LocalizedUIText>& type);

    Engine::Text* Text() const { return text; }
    const std::string& LocalizationKey() const { return localizationKey; }
    /// Sets the localization key. Call LanguageChanged afterwards to update the displayed text.
    void SetLocalizationKey(std::string_view key) { localizationKey = key; }
    virtual void LanguageChanged();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual std::string FormatText(std::string_view localizedText) const { return std::string(localizedText); }

private:
    Ref<Engine::Text> text;  // the Text on the same object, unless content sets another one
    std::string localizationKey;
};

/// Like LocalizedUIText, but for text in the 3D scene, which is displayed in upper case.
class LocalizedTextMesh : public LocalizedUIText {
public:
    static void Describe(Type<LocalizedTextMesh>& type) { type.Base<LocalizedUIText>(); }

protected:
    std::string FormatText(std::string_view localizedText) const override;
};

/// A localized text with a background that adapts to its width.
class TapToButton : public LocalizedUIText {
public:
    static void Describe(Type<TapToButton>& type);
    void LanguageChanged() override;

private:
    static constexpr float kMargin = 250;
    Ref<Object> bgGradient;
};

}  // namespace Corvane::KeldarFootball
