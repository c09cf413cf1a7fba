// Gallery page with the developer tools: the panel with its measurements, the log on screen and in a file, and the
// export of kit images.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "game/debug/tools/DeveloperTools.h"
#include "game/debug/tools/KitSnapshot.h"
#include "game/debug/tools/Meters.h"
#include "game/foundation/basics/Timer.h"

namespace Corvane::KeldarFootball {

namespace {

class ToolsPage : public GalleryPage {
public:
    static void Describe(Type<ToolsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "F2 or a touch with three fingers opens this panel in any scene; F3 shows what each footballer is "
               "doing. The log is also saved as a file in the data folder.";
    }
    float DisplayTime() const override { return 5; }

    void OnStart() override {
        tools = DeveloperTools::EnableForThisRun();
        AimCamera({0, 3, 40}, 60, 12);
        if (!tools->IsPanelShown()) tools->TogglePanel();
        StartRoutine(ShowAll());
    }
    void OnDestroy() override {
        if (tools && tools->IsPanelShown()) tools->TogglePanel();
    }

private:
    static constexpr float kSettleTime = 2;  // seconds until the smoothed frame time has settled
    static constexpr int kMessageCount = 61;

    Routine ShowAll() {
        co_await RealSeconds(kSettleTime);
        ReportLine(Format("meters frame=\"{0}\"", tools->Panel()->GetInChildren<FPS>()->DisplayedText()));
        WriteLog();
        co_await NextFrame();
        const auto& pages = tools->Panel()->GetInChildren<DebugErrorsGUI>()->Pagination();
        ReportLine(Format("log entries={0} pages={1} file={2}", tools->LogFileWriter().MessageCount(), pages.NumPages(),
                          tools->LogFileWriter().FilePath().filename().string()));

        auto& kits = GetObject().Add<KitSnapshot>();
        kits.exportFolderPath = Core::DataPath() / "kits";
        kits.idList = "12,30";
        co_await kits.MakeSnapshots();
        ReportLine(Format("kits files={0}", kits.SavedSnapshotCount()));
    }

    /// Writes enough messages to fill several pages.
    void WriteLog() {
        tools->Errors().Clear();
        tools->SetLogFileEnabled(true);
        Timer::Start("log");
        Log::Info("[Ball] lost");
        for (int i = 1; i < kMessageCount; ++i) Log::Info(Format("[Ball] found and lost again, {0}", i));
        Timer::Stop("log");
        tools->SetLogFileEnabled(false);
    }

    Ref<DeveloperTools> tools;
};

const GalleryPageRegistration<ToolsPage> kToolsPage("tools", 140);

}  // namespace

}  // namespace Corvane::KeldarFootball
