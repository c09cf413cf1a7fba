// Gallery page with all faces of the catalogue, assembled from their parts.

#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "game/catalogue/Faces.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/pitch/footballer/FootballerLook.h"

namespace Corvane::KeldarFootball {

namespace {

class FacesPage : public GalleryPage {
public:
    static void Describe(Type<FacesPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "Footballers consist of a head, hair, a beard and a kit. Captains wear an armband, goalkeepers wear "
               "gloves.";
    }
    float DisplayTime() const override { return kPageDuration * std::ceil(float(faces.Size()) / kModelCount); }

    void OnCreate() override {
        constexpr float kWidth = 1.9f;
        constexpr Vec3 kStep{0, 1.9f, 1.6f};
        for (int i = 0; i < kModelCount; ++i) {
            const Vec3 across = kRight * (float(i % kColumns) - (kColumns - 1) / 2.0f) * kWidth;
            Object& object = GetWorld().Create("Footballer", &GetObject());
            object.SetPositionAndRotation(across + kStep * float(i / kColumns), YawRotation(180));
            Animator& animator = object.Add<Animator>();
            animator.LoadStateTable("machines/mannequin");
            animator.Play("stand", float(i) * 0.37f - std::floor(float(i) * 0.37f));
            models[size_t(i)].object = &object;
        }
        Object& bench = GetWorld().Create("Bench", &GetObject());
        bench.SetActive(false);
        auto& model = bench.Add<Model>();
        model.shape = "box";
        model.size = {kColumns * kWidth, kStep.y, 1};
        model.materials[0].color = Color::FromHex(0x1b4274);
        bench.SetPosition(kStep * Vec3(1, 0.5f, 1));
        bench.SetActive(true);
        AimCamera({0, 2.4f, 0}, 16.5f, 1.5f);
    }

    void Update() override {
        const int next = int(time / kPageDuration);
        time += DeltaTime();
        if (next != currentPage) Show(next);
        for (PersonModel& person : models) Blink(person);
    }

private:
    static constexpr int kColumns = 8, kModelCount = 2 * kColumns;
    static constexpr float kPageDuration = 2;

    struct PersonModel {
        Ref<Object> object;
        Ref<PlayerKitElement> closedEyes;
        float untilBlink = 0;
    };

    void Show(int page) {
        currentPage = page;
        const TeamDefinition& team = teams.teams[size_t(page * 7 % teams.Size())];
        for (int i = 0; i < kModelCount; ++i) {
            const FaceDefinition& face = faces.levels[size_t((page * kModelCount + i) % faces.Size())];
            const bool isKeeper = i % kColumns == 0;
            PersonModel& person = models[size_t(i)];
            person.closedEyes = DressModel(*person.object,
                                           {.team = &team,
                                            .jersey = isKeeper            ? teams.GetGoalieJerseyById(team.gkJerseyId)
                                                      : i / kColumns == 1 ? &team.awayJersey
                                                                          : &team.homeJersey,
                                            .face = &face,
                                            .isCaptain = i % kColumns == 3},
                                           isKeeper);
            person.untilBlink = GetWorld().visualRandom.Range(0.5f, 4.0f);
        }
        ReportLine(
            Format("faces from={0} team={1}", faces.levels[size_t(page * kModelCount % faces.Size())].name, team.id));
    }

    void Blink(PersonModel& person) const {
        constexpr float kBlinkDuration = 0.13f;
        person.untilBlink -= DeltaTime();
        if (person.closedEyes) person.closedEyes->GetObject().SetActive(person.untilBlink < 0);
        if (person.untilBlink < -kBlinkDuration) person.untilBlink = GetWorld().visualRandom.Range(2.0f, 6.0f);
    }

    const FaceDatabase& faces = Database::Get<FaceDatabase>();
    const TeamDatabase& teams = Database::Get<TeamDatabase>();
    std::array<PersonModel, kModelCount> models;
    float time = 0;
    int currentPage = -1;
};

const GalleryPageRegistration<FacesPage> kFacesPage("faces", 121);

}  // namespace

}  // namespace Corvane::KeldarFootball
