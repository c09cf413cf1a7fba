#include "engine/scene/World.h"

#include <gtest/gtest.h>

using namespace Corvane::Engine;

namespace {

/// Writes down every step that it is called for.
class Diary : public Component {
public:
    static void Describe(Type<Diary>& type) {
        type.Field("friend", &Diary::other).Optional();
        type.Field("number", &Diary::number);
        type.Action("Add", &Diary::Add);
    }
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void FixedStep() override { Note("fixed"); }
    void Update() override { Note("update"); }
    void LateStep() override { Note("late"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    void Add(int amount) { number += amount; }

    void Note(const std::string& what) { lines += GetObject().Name() + "." + what + " "; }
    static std::string Take() { return std::exchange(lines, {}); }

    Ref<Diary> other;
    int number = 0;
    static inline std::string lines;
};
const Register<Diary> kRegistered;

class WorldTest : public testing::Test {
protected:
    WorldTest() {
        Diary::Take();
        world.documents = [this](std::string_view address) -> std::shared_ptr<const Json> {
            const auto found = documents.find(std::string(address));
            return found == documents.end() ? nullptr : std::make_shared<Json>(Json::parse(found->second));
        };
    }
    std::map<std::string, std::string> documents;
    World world;
};

TEST_F(WorldTest, StepsRunInTheOrderOfAnObjectsLife) {
    Object& object = world.Create("a");
    object.Add<Diary>();
    EXPECT_EQ(Diary::Take(), "a.create a.enable ");
    world.RunFrame();
    EXPECT_EQ(Diary::Take(), "a.start a.fixed a.update a.late ");
    object.SetActive(false);
    world.RunFrame();
    object.SetActive(true);
    EXPECT_EQ(Diary::Take(), "a.disable a.enable ");
    object.Destroy();
    EXPECT_EQ(Diary::Take(), "a.disable ");
    world.RunFrame();
    EXPECT_EQ(Diary::Take(), "a.destroy ");
    EXPECT_EQ(world.CountObjects(), 0u);
}

TEST_F(WorldTest, ASceneIsCreatedWholeBeforeItIsEnabled) {
    documents["scenes/two"] = R"({"objects": [
        {"name": "a", "Diary": {"friend": "c", "number": 3}, "children": [{"name": "b", "Diary": {}}]},
        {"name": "c", "Diary": {"friend": "a/b"}}]})";
    const auto load = world.scenes.Load("two");
    EXPECT_FALSE(load->IsDone());
    for (int i = 0; i < 5 && !load->IsDone(); ++i) world.RunFrame();
    ASSERT_TRUE(load->Succeeded());
    EXPECT_TRUE(Diary::Take().starts_with("a.create b.create c.create a.enable b.enable c.enable a.start b.start c.start "));
    EXPECT_EQ(world.FindObject("a")->Get<Diary>()->other.Get(), world.FindObject("c")->Get<Diary>());
    EXPECT_EQ(world.FindObject("c")->Get<Diary>()->other.Get(), world.FindObject("a/b")->Get<Diary>());
}

TEST_F(WorldTest, ReferencesInsideACopyLeadIntoTheCopy) {
    Object& original = world.Create("tree");
    Object& leaf = world.Create("leaf", &original);
    original.Add<Diary>().other = &leaf.Add<Diary>();
    leaf.Get<Diary>()->other = original.Get<Diary>();
    Object& copy = world.Clone(original);
    EXPECT_EQ(copy.Get<Diary>()->other.Get(), copy.Find("leaf")->Get<Diary>());
    EXPECT_NE(copy.Find("leaf"), &leaf);
}

}  // namespace
