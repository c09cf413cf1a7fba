// Demonstrates virtual cameras with a runner: cuts, blends and a timed sequence of shots.

#include "engine/animation/Animator.h"
#include "engine/animation/Shots.h"
#include "engine/base/Format.h"
#include "engine/draw/people/Figure.h"
#include "engine/gallery/ButtonGrid.h"
#include "engine/gallery/Gallery.h"

namespace Corvane::Engine {

namespace {

class ShotsPage : public GalleryPage {
public:
    static void Describe(Type<ShotsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "A shot list cuts or blends from camera to camera, then to the default view. Each camera also has a "
               "button.";
    }
    float DisplayTime() const override { return 9; }

    void OnCreate() override {
        for (int i = 0; i < 3; ++i) AddPerson(DirectionFromYaw(120.0f * float(i)) * 2.0f, 120.0f * float(i), i, "wave");
        runner = &AddPerson({-kRadius, 0, 0}, 0, 3, "run");
        Animator& animator = *runner->Get<Animator>();
        animator.appliesRootMotion = true;
        animator.SetFloat("speed", kSpeed);

        cameraController = CameraController::GetMain(GetWorld());
        VirtualCamera& tower = AddCamera("tower", {16, 3, -6});
        VirtualCamera& beside = AddCamera("beside", {});
        beside.follow = runner;
        beside.followOffset = {-9, 3, -9};
        VirtualCamera& close = AddCamera("close up", {0, 3, -34});
        close.fieldOfView = 12;

        shotList = &GetObject().Add<ShotList>();
        shotList->shots = {{1.5f, &tower}, {3, &beside, 0.8f}, {5, &close}, {6.5f, nullptr, 1}};
        shotList->finalShotStarted.Subscribe<&ShotList::Play>(shotList.Get());
        shotList->Play();

        Object& buttons = GetWorld().Create("Buttons", &UiArea());
        buttons.AddLayoutRect().SetAnchors({0, 0}, {1, 0});
        buttons.GetLayoutRect()->SetPosition({0, 100});
        for (VirtualCamera* camera : {&tower, &beside, &close}) {
            AddGridButton(buttons, camera->GetObject().Name(), kButton,
                          [this, camera] { cameraController->Show(camera, 0.8f); });
        }
        AddGridButton(buttons, "default", kButton, [this] { cameraController->Show(nullptr, 0.8f); });
        AddGridButton(buttons, "list", kButton, [this] { shotList->Play(); });
        AddGridButton(buttons, "next", kButton, [this] { shotList->Next(); });
        AimCamera(runner->Position(), kDistance, kHeight);
    }

    void OnDisable() override { cameraController->Show(nullptr); }

    void Update() override {
        runner->SetRotation(runner->Rotation() * YawRotation(Degrees(kSpeed / kRadius) * DeltaTime()));
        Object& defaultView = cameraController->GetObject();  // keeps following the runner
        defaultView.SetPosition(
            Lerp(defaultView.Position(), runner->Position() + Vec3(0, kHeight, -kDistance), 2 * DeltaTime()));

        if (cameraController->ActiveCamera() == lastCamera) return;
        lastCamera = cameraController->ActiveCamera();
        ReportLine(Format("shot camera={0}", lastCamera ? lastCamera->GetObject().Name() : "none"));
    }

private:
    Object& AddPerson(Vec3 position, float yaw, int number, std::string_view state) const {
        constexpr uint32_t kShirts[] = {0x1f55d8, 0xffb400, 0x7b3ff2, 0xe8243c};
        Object& person = GetWorld().Create("Person", &GetObject());
        person.SetPositionAndRotation(position, YawRotation(yaw));
        FigureColors colors;
        colors.shirt = colors.socks = Color::FromHex(kShirts[number]);
        FigureShape shape;
        shape.hair = number * 3;
        SetFigure(person.Add<SkinnedModel>(), shape, colors);
        Animator& animator = person.Add<Animator>();
        animator.LoadStateTable("machines/mannequin");
        animator.Play(state);
        return person;
    }

    VirtualCamera& AddCamera(std::string_view name, Vec3 position) const {
        Object& object = GetWorld().Create(name, &GetObject());
        object.SetPosition(position);
        auto& camera = object.Add<VirtualCamera>();
        camera.lookAt = runner;
        camera.lookOffset = {0, 2.2f, 0};
        return camera;
    }

    static constexpr float kRadius = 7, kSpeed = 8;       // radius of the runner's circle, and his speed
    static constexpr float kDistance = 24, kHeight = 10;  // of the default camera, relative to the runner
    static constexpr Vec2 kButton{220, 78};

    Ref<Object> runner;
    Ref<CameraController> cameraController;
    Ref<VirtualCamera> lastCamera;
    Ref<ShotList> shotList;
};

const GalleryPageRegistration<ShotsPage> kShotsPage("shots", 45);

}  // namespace

}  // namespace Corvane::Engine
