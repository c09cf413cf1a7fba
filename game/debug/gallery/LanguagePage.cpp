// Gallery page with texts that change with the selected language.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "game/foundation/texts/LocalizedText.h"

namespace Corvane::KeldarFootball {

namespace {

class LanguagePage : public GalleryPage {
public:
    static void Describe(Type<LanguagePage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "Select a language, and all texts on the screen change immediately.";
    }
    float DisplayTime() const override { return 4; }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        Object& page = *GetWorld().Spawn("gallery/language", &UiArea());
        for (const Localization& language : Loc::Localizations())
            AddLanguage(*page.Find("Row"), language.languageLabel);
        constexpr std::string_view kKeys[] = {"season_quit_confirm", "quit_confirm",    "label_continue",
                                              "label_nointernet",    "controls_change", "copa_restart_desc",
                                              "label_energy"};
        float top = 0;
        for (const std::string_view key : kKeys) {
            Object& line = GetWorld().Create(key, page.Find("Texts"));
            line.SetActive(false);
            line.AddLayoutRect().SetAnchors({0, 1}, {1, 1});
            line.GetLayoutRect()->SetPivot({0.5f, 1});
            line.GetLayoutRect()->SetPosition({0, top});
            line.GetLayoutRect()->SetSizeDelta({0, 74});
            auto& text = line.Add<Text>();
            text.SetStyleName("sentence");
            text.align = Align::Left;
            text.minSize = 12;
            line.Add<LocalizedUIText>().SetLocalizationKey(key);
            line.SetActive(true);
            top -= 84;
        }
    }

    void OnStart() override {
        for (const Localization& language : Loc::Localizations()) {
            if (GetWorld().hasWindow) break;
            Loc::ChangeLanguage(language.languageLabel, false);
            ReportLine(
                Format("language label={0} continue=\"{1}\"", language.languageLabel, Loc::Get("label_continue")));
        }
    }

private:
    void AddLanguage(Object& row, const std::string& label) const {
        Object& button = *GetWorld().Spawn("ui/button", &row);
        button.GetLayoutRect()->SetSize({112, 96});
        button.Find("Label")->Get<Text>()->SetContent(label);
        button.Get<Button>()->clicked.Subscribe(&button, [label] { Loc::ChangeLanguage(label, true); });
    }
};

const GalleryPageRegistration<LanguagePage> kLanguagePage("language", 120);

}  // namespace

}  // namespace Corvane::KeldarFootball
