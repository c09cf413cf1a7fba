// The tile for the training on the events screen.

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/CareerMode.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

namespace {

class BasicsCareerMode final : public CareerMode {
public:
    static void Describe(Type<BasicsCareerMode>& type) { type.Base<CareerMode>(); }

    // Rebuilds the whole tile from the saved counts. GetStats fills both counters and reports
    // whether the training is done: with 12 of 30 completed and not done, the text is "12/30". The
    // highlight lasts only until the first completion.
    void Setup() override {
        CareerMode::Setup();
        int total = 0, completed = 0;
        const bool isDone = CareerProgress::Instance().GetStats(total, completed);
        SetBottomText(isDone ? Loc::Get("label_completed") : Format("{0}/{1}", completed, total));
        SetHighlighted(completed == 0);
    }
    // Rereads the counts too.
    void BottomTextEvent() override { Setup(); }
    void OnLanguageChanged() override { Setup(); }
};

const ComponentRegistration<BasicsCareerMode> kBasicsCareerMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
