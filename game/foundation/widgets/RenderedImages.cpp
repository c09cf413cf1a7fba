#include "game/foundation/widgets/RenderedImages.h"

#include "engine/device/Device.h"
#include "engine/draw/MeshBuildQueue.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/FrameBudget.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<RenderedImages> kRenderedImages;
constexpr float kFadeSpeed = 8;
// The rendering budget per frame, in pixels. Images that exceed the budget are rendered in the next frames.
constexpr float kPixelsPerFrame = 300'000;

/// Caches the latest rendered images of each stage, by the stage's asset address. The images exist only in GPU memory.
/// Older images are discarded, because they may show another team or kit.
struct RenderingCache {
    explicit RenderingCache(World& world) {
        world.GetService<Device>().lowMemoryWarning.Subscribe(this, [this] {
            const auto isShown = [](const auto& picture) { return picture.use_count() > 1; };
            std::erase_if(byStage,
                          [&](const auto& entry) { return std::ranges::none_of(entry.second.pictures, isShown); });
        });
    }
    struct StageRenderings {
        std::string cacheKey;
        std::vector<std::shared_ptr<const Picture>> pictures;  // one per image, in the same order
    };
    std::map<std::string, StageRenderings, std::less<>> byStage;
};

/// The 3D scene in which images are rendered. Creates only one footballer per frame, to avoid long frames.
class PictureStage : public Component {
public:
    static void Describe(Type<PictureStage>& /*type*/) {}

    static PictureStage& Begin(World& world, const std::string& address, std::function<void(Object&)> prepare = {}) {
        const auto deactivateChildren = [](Object& root) {
            for (Object* child : root.Children()) child->SetActive(false);
        };
        auto& stage = world.Spawn(address, nullptr, deactivateChildren)->Add<PictureStage>();
        stage.address = address;
        stage.StartRoutine(stage.SetUp(std::move(prepare)));
        return stage;
    }
    /// The stage that was prepared for the current scene, or nullptr. The stage may still be loading.
    static PictureStage* FindPrepared(World& world, std::string_view address) {
        PictureStage* found = nullptr;
        world.ForEach<PictureStage>([&](PictureStage& stage) {
            if (stage.isAhead && stage.address == address) found = &stage;
        });
        return found;
    }

    /// Keeps the stage for the next scene, hidden far below the pitch. It is destroyed when that scene ends.
    void WaitForNextScene() {
        constexpr float kHiddenHeight = -1000;
        isAhead = true;
        GetObject().SetLocalPosition({0, kHiddenHeight, 0});
        GetWorld().MakePersistent(GetObject());
        GetWorld().scenes.sceneLoaded.Subscribe(this, [this](Scene&) {
            if (std::exchange(isInNextScene, true)) GetObject().Destroy();
        });
    }
    bool HasAllFootballers() const { return hasAllFootballers; }
    bool IsSetUp() const { return isSetUp; }

private:
    Routine SetUp(std::function<void(Object&)> prepare) {
        FrameBudget budget(GetWorld());
        for (size_t i = 0; i < GetObject().Children().size(); ++i) {
            Object& child = *GetObject().Children()[i];
            child.SetActive(true);
            if (prepare) prepare(child);
            if (!child.Get<Animator>() && !budget.IsExhausted()) continue;
            co_await NextFrame();
            budget = FrameBudget(GetWorld());
        }
        co_await NextFrame();
        hasAllFootballers = true;
        co_await Until([this] { return GetWorld().GetService<MeshBuildQueue>().AreModelsComplete(GetObject()); });
        if (isAhead) co_await Upload();
        isSetUp = true;
    }
    /// Uploads the models and textures of the stage to the GPU in advance. Uses a placeholder image size with the
    /// correct aspect ratio, because the final size isn't known yet.
    Routine Upload() {
        constexpr float kHeight = 100;
        for (size_t i = 0; i < GetObject().Children().size(); ++i) {
            Camera* camera = GetObject().Children()[i]->Get<Camera>();
            while (camera && !Renderer::Current()->PrepareRenderToTexture(
                                 *camera, int(camera->minAspectRatio * kHeight), int(kHeight)))
                co_await NextFrame();
        }
    }

    std::string address;
    bool hasAllFootballers = false, isSetUp = false, isAhead = false, isInNextScene = false;
};

/// The size of an image in pixels.
Vec2 PixelSize(const Image& image) {
    const Object& object = image.GetObject();
    return glm::max(glm::round(object.GetLayoutRect()->Size() * object.GetInParents<Canvas>()->ScaleFactor()), Vec2(1));
}

}  // namespace

void RenderedImages::Describe(Type<RenderedImages>& type) {
    type.Fields<&RenderedImages::stage, &RenderedImages::images, &RenderedImages::cornerRadius>();
}

void RenderedImages::AddImage(Image& image, std::string_view cameraName) {
    image.GetObject().SetName(std::string(cameraName));
    image.color.a = 0;
    images.push_back(&image);
}

Routine RenderedImages::PrepareStageForNextScene(World& world, Asset<Template> stage) {
    if (!Renderer::Current()) co_return;
    const Ref<PictureStage> pictureStage(&PictureStage::Begin(world, stage.Address()));
    pictureStage->WaitForNextScene();
    while (!world.framesWaitForWorkers && pictureStage && !pictureStage->HasAllFootballers()) co_await NextFrame();
}

void RenderedImages::ClearCache(World& world) { world.GetService<RenderingCache>().byStage.clear(); }

/// The cached renderings, or nullptr if they are missing, outdated or no longer on the GPU.
const RenderedImages::PictureList* RenderedImages::FindCachedPictures() const {
    const auto& byStage = GetWorld().GetService<RenderingCache>().byStage;
    const auto found = byStage.find(stage.Address());
    if (found == byStage.end() || found->second.cacheKey != cacheKey) return nullptr;
    const PictureList& pictures = found->second.pictures;
    for (size_t i = 0; i < images.size(); ++i) {
        if (pictures[i]->Size() != PixelSize(*images[i]) || !Renderer::Current()->HasTexture(pictures[i]))
            return nullptr;
    }
    return &pictures;
}

bool RenderedImages::RequestPreRender() {
    if (GetWorld().framesWaitForWorkers || !Renderer::Current()) return true;
    isPreRendering = true;
    return FindCachedPictures();
}

bool RenderedImages::AreVisibleImagesReady(World& world) {
    const auto isShown = [](const Ref<Image>& image) { return image->color.a == 1; };
    bool areReady = true;
    world.ForEach<RenderedImages>([&](RenderedImages& each) {
        if (each.IsVisible()) areReady &= each.RequestPreRender() && std::ranges::all_of(each.images, isShown);
    });
    return areReady;
}

bool RenderedImages::IsVisible() const { return GetObject().GetInParents<Canvas>()->IsEnabled(); }

void RenderedImages::Update() {
    const bool isNeeded = IsVisible() || isPreRendering || PictureStage::FindPrepared(GetWorld(), stage.Address());
    if (isRendering || !isNeeded || !Renderer::Current()) return;
    if (const PictureList* renderings = FindCachedPictures()) {
        isPreRendering = false;
        DisplayPictures(*renderings);
    } else {
        StartRoutine(RenderImages());
    }
}

void RenderedImages::DisplayPictures(const PictureList& pictures) {
    const float fadeStep = shouldFadeIn ? kFadeSpeed * GetWorld().clock.RealDeltaTime() : 1;
    for (size_t i = 0; i < images.size(); ++i) {
        images[i]->SetSpriteOverride(pictures[i]);
        images[i]->radius = cornerRadius;
        images[i]->color.a = std::min(images[i]->color.a + fadeStep, 1.0f);
    }
}

Routine RenderedImages::RenderImages() {
    isRendering = true;
    const std::string renderedCacheKey = cacheKey;
    PictureStage* prepared = PictureStage::FindPrepared(GetWorld(), stage.Address());
    PictureStage& pictureStage =
        prepared ? *prepared : PictureStage::Begin(GetWorld(), stage.Address(), customizeStageObject);
    co_await Until([&pictureStage] { return pictureStage.IsSetUp(); });
    Object& root = pictureStage.GetObject();
    if (prepared) root.SetLocalPosition(kZero);
    PictureList pictures;
    float pixels = 0;
    FrameBudget budget(GetWorld());
    for (const Ref<Image>& image : images) {
        const Vec2 size = PixelSize(*image);
        const std::string& name = image->GetObject().Name();
        const Object* cameraObject = root.FindDescendant(name);
        if (!cameraObject || !cameraObject->Get<Camera>())
            Fail(stage.Address() + " has no camera called \"" + name + "\"");
        Camera& camera = *cameraObject->Get<Camera>();
        while (!Renderer::Current()->PrepareRenderToTexture(camera, int(size.x), int(size.y))) co_await NextFrame();
        pictures.push_back(Renderer::Current()->RenderToTexture(camera, int(size.x), int(size.y)));
        pixels += size.x * size.y;
        if (pixels < kPixelsPerFrame && !budget.IsExhausted()) continue;
        co_await NextFrame();
        pixels = 0;
        budget = FrameBudget(GetWorld());
    }
    GetWorld().GetService<RenderingCache>().byStage[stage.Address()] = {renderedCacheKey, std::move(pictures)};
    isRendering = false;
    shouldFadeIn = IsVisible() && !isPreRendering;
    co_await DestroyStage(&root);
}

/// Destroys a stage over several frames, with one footballer per frame, to avoid long frames.
Routine RenderedImages::DestroyStage(Ref<Object> stageRoot) {
    stageRoot->SetActive(false);
    while (stageRoot && !stageRoot->Children().empty()) {
        for (size_t remaining = stageRoot->Children().size(); remaining > 0;) {
            Object& child = *stageRoot->Children()[--remaining];
            child.Destroy();
            if (child.Get<Animator>()) break;
        }
        co_await NextFrame();
    }
    if (stageRoot) stageRoot->Destroy();
}

}  // namespace Corvane::KeldarFootball
