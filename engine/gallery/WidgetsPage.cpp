// Demonstrates all widgets. Their appearance is defined in content/templates, their behaviour here.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"

namespace Corvane::Engine {

namespace {

class WidgetsPage : public GalleryPage {
public:
    static void Describe(Type<WidgetsPage>& type) {
        type.Base<GalleryPage>();
        type.Action("Press", &WidgetsPage::Press);
    }
    std::string_view Description() const override {
        return "Buttons, a list, a text field and other widgets. A disabled button still blocks touches behind it.";
    }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        Object& widgets = *GetWorld().Spawn("gallery/widgets", &UiArea());
        lastEvent = widgets.Find("Said")->Get<Text>();
        widgets.Find("Slider")->Get<Slider>()->valueChanged.Subscribe(
            this, [this](float value) { ShowEvent(Format("slider {0:0.00}", value)); });
        widgets.Find("Toggle")->Get<Toggle>()->valueChanged.Subscribe(
            this, [this](bool on) { ShowEvent(on ? "on" : "off"); });
        widgets.Find("Name")->Get<TextField>()->editingEnded.Subscribe(
            this, [this](const std::string& name) { ShowEvent("name " + name); });
        widgets.Find("Disc")->Get<Draggable>()->dragEnded.Subscribe(
            this, [this](const PointerEvent&) { ShowEvent("dropped"); });
        FillList(*widgets.Find("List")->Get<ScrollView>());
    }

    void Press(const std::string& button) { ShowEvent(button); }

private:
    void FillList(ScrollView& list) const {
        constexpr int kRows = 12;
        constexpr float kHeight = 100;
        Object& rows = *list.ContentObject();
        rows.GetLayoutRect()->SetSizeDelta({0, kRows * kHeight});
        for (int i = 0; i < kRows; ++i) {
            Object& row = GetWorld().Create("Row", &rows);
            row.AddLayoutRect().SetAnchors({0, 1}, {1, 1});
            row.GetLayoutRect()->SetPivot({0.5f, 1});
            row.GetLayoutRect()->SetPosition({0, -kHeight * float(i)});
            row.GetLayoutRect()->SetSizeDelta({-30, kHeight});
            auto& text = row.Add<Text>();
            text.SetStyleName("figure");
            text.align = Align::Left;
            text.SetContent(Format("<color=highlight>{0:D2}</color>  A row of the list", i + 1));
        }
    }

    void ShowEvent(const std::string& event) {
        lastEvent->SetContent(event);
        ReportLine("widget " + event);
    }

    Ref<Text> lastEvent;
};
const GalleryPageRegistration<WidgetsPage> kWidgetsPage("widgets", 60);

}  // namespace

}  // namespace Corvane::Engine
