// Gallery page with the crests and flags of all teams, requested in a single frame. Worker threads draw them, and only
// a few appear per frame, to avoid stuttering.

#include <chrono>

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "game/catalogue/TeamDatabase.h"

namespace Corvane::KeldarFootball {

namespace {

class LoadsPage : public GalleryPage {
public:
    static void Describe(Type<LoadsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "The crests and flags of all teams, requested at once. Workers draw them; a few appear per frame.";
    }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        Object& panel = *GetWorld().Spawn("gallery/icons", &UiArea());
        for (const TeamDefinition& team : teams) {
            Object& tile = GetWorld().Create(team.shortestName, &panel);
            PlaceTile(tile.AddLayoutRect(), int(tiles.size()));
            tiles.push_back(&tile.Add<Image>());
            tiles.back()->keepsAspect = true;
        }
    }

    void OnStart() override { StartRoutine(Load()); }
    void OnDestroy() override {
        GetWorld().loadQueue.shouldLoadFail = nullptr;
        for (const TeamDefinition& team : teams) team.UnloadFlag();
    }

private:
    using TimePoint = std::chrono::steady_clock::time_point;

    static void PlaceTile(LayoutRect& rect, int index) {
        constexpr int kColumns = 14;
        constexpr Vec2 kFirst{58, -55}, kCell{68, 69};
        rect.SetAnchor({0, 1});
        rect.SetPosition(kFirst + kCell * Vec2(index % kColumns, -(index / kColumns)));
        rect.SetSize({54, 54});
    }

    /// Loads all images. In headless runs, then unloads them and simulates failures while loading them again.
    Routine Load() {
        co_await RequestAll();
        if (GetWorld().hasWindow) co_return;
        co_await Seconds(1);
        ReleaseAll();
        GetWorld().loadQueue.shouldLoadFail = [](const std::string&) { return true; };
        co_await RequestAll();
        GetWorld().loadQueue.shouldLoadFail = nullptr;
    }

    Routine RequestAll() {
        TimePoint lastFrameTime = std::chrono::steady_clock::now();
        std::chrono::duration<double, std::milli> longestFrame{0};
        finishedCount = failedCount = 0;
        for (size_t i = 0; i < teams.size(); ++i) {
            LazyPicture::PicturePtr now;
            const auto show = [self = Ref<LoadsPage>(this), i](const LazyPicture::PicturePtr& picture) {
                if (self) self->Show(i, picture);
            };
            if (teams[i].GetOrLoadFlag(now, show)) Show(i, now);
        }
        while (size_t(finishedCount) < teams.size()) {
            co_await NextFrame();
            const TimePoint now = std::chrono::steady_clock::now();
            longestFrame = std::max(longestFrame, {now - std::exchange(lastFrameTime, now)});
        }
        ReportLine(Format("loaded pictures={0} failed={1} told={2} longest={3:0.0}", int(teams.size()), failedCount,
                          finishedCount, longestFrame.count()));
    }

    void Show(size_t index, const LazyPicture::PicturePtr& picture) {
        ++finishedCount;
        failedCount += !picture;
        tiles[index]->SetSpriteOverride(picture);
    }

    void ReleaseAll() {
        for (const Ref<Image>& tile : tiles) tile->SetSpriteOverride(nullptr);
        for (const TeamDefinition& team : teams) team.UnloadFlag();
    }

    const std::vector<TeamDefinition>& teams = Database::Get<TeamDatabase>().teams;
    std::vector<Ref<Image>> tiles;
    int finishedCount = 0, failedCount = 0;  // for the last request
};

const GalleryPageRegistration<LoadsPage> kLoadsPage("loads", 115);

}  // namespace

}  // namespace Corvane::KeldarFootball
