// A level in which the footballer has to do a trick in the first zone, then run into the second.

#include "game/foundation/texts/Loc.h"
#include "game/training/levels/TrickLevel.h"

namespace Corvane::KeldarFootball {

namespace {

class TrickCareer1 final : public TrickLevel {
public:
    static void Describe(Type<TrickCareer1>& type) { type.Base<TrickLevel>(); }
    TrickCareer1() : TrickLevel({}) {}

private:
    std::string HintText() const override { return Loc::Get("button_tap"); }
};

const ComponentRegistration<TrickCareer1> kTrickCareer1;

}  // namespace

}  // namespace Corvane::KeldarFootball
