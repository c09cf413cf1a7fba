// Checks that all shipped content loads: no unknown fields, missing references, actions that no component has, or clips
// without an event that a component waits for.

#include <nlohmann/json.hpp>

#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/content/Font.h"
#include "engine/content/Picture.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/texts/LocalizedText.h"

using namespace Corvane::Engine;
using Corvane::KeldarFootball::LocalizedUIText;

namespace {

class ShippedContent : public testing::Test {
protected:
    ShippedContent() {
        listener = Log::AddListener([](const LogLine& line) {
            if (line.level == LogLevel::Error) ADD_FAILURE() << line.text;
        });
    }
    ~ShippedContent() override { Log::RemoveListener(listener); }

    /// Calls a function for every document in a folder. Any problem that it reports fails the test.
    void ForEach(std::string_view folder,
                 const std::function<void(const std::string&, const Json&, JsonReadContext&)>& read) {
        const auto addresses = content.ListFiles(folder);
        EXPECT_FALSE(addresses.empty()) << folder;
        for (const std::string& address : addresses) {
            const auto document = content.GetDocument(address);
            ASSERT_TRUE(document) << address;
            JsonReadContext context(address);
            read(address, *document, context);
            for (const std::string& problem : context.errors) ADD_FAILURE() << problem;
        }
    }

    /// Reports content that can't work: an action that a component waits for but its state machine never calls, a
    /// control that can't be touched, or a text that doesn't exist.
    void Inspect(Object& whole, JsonReadContext& context) {
        whole.ForEach<Animator>([&](const Animator& animator) {
            if (!animator.GetStateTable()) return;
            for (const auto& component : animator.GetObject().Components()) {
                for (const std::string& awaited : component->GetType().info->FindRequiredActions()) {
                    if (IsCalled(*animator.GetStateTable(), awaited)) continue;
                    context.ReportError(animator.GetObject().Name() + " waits for \"" + awaited + "\", which " +
                                        animator.GetStateTable()->address + " never calls");
                }
            }
        });
        whole.ForEach<Control>([&](const Control& control) {
            bool catches = false;
            control.GetObject().ForEach<Graphic>(
                [&](const Graphic& graphic) { catches |= graphic.receivesPointerEvents; });
            if (!catches) context.ReportError(control.GetObject().Name() + " has no graphic that catches touches");
        });
        whole.ForEach<LocalizedUIText>([&](const LocalizedUIText& text) {
            const std::string& key = text.LocalizationKey();
            if (key.empty() || texts->contains(key)) return;
            context.ReportError(text.GetObject().Name() + " shows \"" + key + "\", which localization/en lacks");
        });
        whole.Destroy();
    }
    /// Every button in a scene must call something that exists. Templates aren't checked, because the target may be in
    /// the dialog above them.
    static void CheckButtons(const Object& scene, JsonReadContext& context) {
        scene.ForEach<Button>([&](const Button& button) {
            for (const ActionCall& call : button.clickActions) {
                const std::string problem = call.Check(button.GetObject());
                if (!problem.empty()) context.ReportError(problem);
            }
        });
    }
    static bool IsCalled(const StateTable& machine, const std::string& action) {
        const auto names = [&](const ActionCall& call) { return call.Text().find('.' + action) != std::string::npos; };
        return std::ranges::count(machine.ActionNames(), action) ||
               std::ranges::any_of(machine.States(),
                                   [&](const auto& s) { return names(s.onEnter) || names(s.onExit); });
    }

    int listener;
    World world;
    Content& content = world.GetService<Content>();
    const std::shared_ptr<const Json> texts = content.GetDocument("localization/en");
};

TEST_F(ShippedContent, ScenesBuildWithDeveloperContent) {
    std::map<std::string, std::vector<Json>> scenes;
    for (const std::string folder : {"developer/", "scenes/"}) {
        for (const std::string& address : content.ListFiles(folder)) {
            const auto scene = content.GetDocument(address);
            if (address == "scenes/list") continue;
            ASSERT_TRUE(scene && scene->is_object() && scene->contains("objects")) << address;
            std::ranges::copy(scene->at("objects"), std::back_inserter(scenes[address.substr(folder.size())]));
        }
    }
    EXPECT_FALSE(scenes.empty());
    for (const auto& [name, objects] : scenes) {
        // Built below an inactive object so that no component starts running.
        const Json whole{{"name", name}, {"active", false}, {"children", objects}};
        JsonReadContext context(name);
        Object& built = world.Build(whole, nullptr, context);
        CheckButtons(built, context);
        Inspect(built, context);
        world.RunFrame();
        for (const std::string& problem : context.errors) ADD_FAILURE() << problem;
    }
}

TEST_F(ShippedContent, TemplatesBuild) {
    ForEach("templates", [&](const std::string&, const Json& description, JsonReadContext& context) {
        Json inactive = description;
        inactive["active"] = false;
        Inspect(world.Build(inactive, nullptr, context), context);
        world.RunFrame();
    });
}

TEST_F(ShippedContent, StateMachinesLoad) {
    ForEach("machines", [&](const std::string& address, const Json&, JsonReadContext& context) {
        EXPECT_NE(world.GetService<StateTableCache>().Find(address, context), nullptr) << address;
    });
}

TEST_F(ShippedContent, StylesLoad) {
    ForEach("styles", [&](const std::string& address, const Json& styles, JsonReadContext& context) {
        for (const auto& [name, style] : styles.items()) {
            JsonReadContext::PathScope inside(context, name);
            if (address == "styles/panels") {
                PanelStyle panel;
                Codec<PanelStyle>::Read(style, panel, context);
            } else if (address == "styles/texts") {
                Text text;
                InfoOf<Text>().Read(&text, style, context);
            } else {
                Color color;
                Codec<Color>::Read(style, color, context);
            }
        }
    });
}

TEST_F(ShippedContent, ImagesDecode) {
    for (const char* ending : {".svg", ".png"}) {
        for (const std::string& address : content.ListFiles("pictures", ending)) {
            EXPECT_NE(Picture::Decode(*content.ReadBytes(address + ending), 1), nullptr) << address;
        }
    }
}

TEST_F(ShippedContent, HeadlessImagesKeepTheirSize) {
    for (const char* address : {"#ff8000", "crests/12", "small/crests/12", "kits/1/dress", "kits/1/shirt",
                                "kits/1/shirt/9", "kits/1/shirt/9/SILVA", "balls/3", "balls/3/cover", "boards/A;B"}) {
        const auto seen = AssetLoader<Picture>::CreateFactory(content, address)().Finish();
        EXPECT_EQ(AssetLoader<Picture>::CreateEmptyPictureFactory(content, address)().Finish()->Size(), seen->Size())
            << address;
    }
    EXPECT_FALSE(AssetLoader<Picture>::CreateEmptyPictureFactory(content, "crests/missing"));
}

}  // namespace
