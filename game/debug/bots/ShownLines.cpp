// Prints a line for everything that a match displays beside the play, once it is gone, and requests screenshots of it.

#include "engine/app/Album.h"
#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/match/crew/Shown.h"

namespace Corvane::KeldarFootball {

namespace {

class ShownLines : public Component {
public:
    static void Describe(Type<ShownLines>&) {}

    void OnCreate() override {
        Shown::began.Subscribe<&ShownLines::OnBegan>(this);
        Shown::ended.Subscribe<&ShownLines::OnEnded>(this);
    }
    void OnDestroy() override {
        Shown::began.Unsubscribe<&ShownLines::OnBegan>(this);
        Shown::ended.Unsubscribe<&ShownLines::OnEnded>(this);
    }

private:
    void OnBegan(std::string_view what) {
        // Seconds until the screenshot; less for goals, because the camera soon cuts.
        constexpr double kComing = 1, kAfterCut = 0.4;
        GetWorld().Use<Album>().Keep(what, what.starts_with("goal") ? kAfterCut : kComing);
    }
    void OnEnded(const Shown& shown) {
        GetWorld().Use<Album>().Forget(shown.what);
        if (GetWorld().isWatched) return;
        Report(Format("show what={0} at={1:0.00} for={2:0.00} by={3}{4}{5}", shown.what, shown.at, shown.seconds,
                      shown.byTap ? "tap" : "itself", shown.details.empty() ? "" : " ", shown.details));
    }
};

const Register<ShownLines> kShownLines;

}  // namespace

}  // namespace Corvane::KeldarFootball
