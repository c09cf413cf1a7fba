// Takes a screenshot of each overlay that a match displays, such as a banner, and prints a line once the overlay has
// disappeared.

#include "engine/app/App.h"
#include "engine/app/ScreenshotQueue.h"
#include "engine/base/Format.h"
#include "game/match/crew/DisplayRecord.h"

namespace Corvane::KeldarFootball {

namespace {

class OverlayReporter : public Component {
public:
    static void Describe(Type<OverlayReporter>&) {}

    void OnCreate() override {
        DisplayRecord::Appeared.Subscribe<&OverlayReporter::OnBegan>(this);
        DisplayRecord::Disappeared.Subscribe<&OverlayReporter::OnEnded>(this);
    }
    void OnDestroy() override {
        DisplayRecord::Appeared.Unsubscribe<&OverlayReporter::OnBegan>(this);
        DisplayRecord::Disappeared.Unsubscribe<&OverlayReporter::OnEnded>(this);
    }

private:
    void OnBegan(std::string_view what) {
        // The delay before a screenshot, in seconds. It is shorter after a goal, because the camera soon cuts to
        // another view.
        constexpr double kDelay = 1, kAfterCut = 0.4;
        GetWorld().GetService<ScreenshotQueue>().Request(what, what.starts_with("goal") ? kAfterCut : kDelay);
    }
    void OnEnded(const DisplayRecord& record) {
        GetWorld().GetService<ScreenshotQueue>().Cancel(record.name);
        if (GetWorld().hasWindow) return;
        Report(Format("show what={0} at={1:0.00} for={2:0.00} by={3}{4}{5}", record.name, record.startTime,
                      record.duration, record.wasDismissedByPlayer ? "tap" : "itself",
                      record.details.empty() ? "" : " ", record.details));
    }
};

const ComponentRegistration<OverlayReporter> kOverlayReporter;

}  // namespace

}  // namespace Corvane::KeldarFootball
