#pragma once

#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// A run to a finish, past opponents who each carry a red zone. Only where the runner himself goes counts, not the
/// ball.
class Gauntlet : public PratciseWithEmotions {
public:
    static void Describe(Type<Gauntlet>& type) { type.Base<PratciseWithEmotions>(); }

    void Init(const PratciseDefinition& level) override;
    void Restart(bool first) override;
    void Play() override { BeginTry(); }
    void Success(bool) override { End(true); }
    void Fail(bool) override { End(false); }
    void UpdateProgress(PratciseCheckpoint& zone, Object& who) override;

protected:
    struct Carrier {
        Ref<SoccerPlayer> man;
        Ref<PratciseCheckpoint> zone;
        Vec3 goal{0};
        bool IsMoving() const { return man->Controller()->IsMoving(); }
    };

    SoccerPlayer& Runner() const { return *players[0]; }
    /// One who touches neither the ball nor other men. `pace` is his share of the usual speed.
    SoccerPlayer& CreateOpponent(int number, float pace);
    /// For whoever comes in the middle of a try: dressed, with a copy of the zone.
    void Enter(Vec3 from, Vec3 goal, float pace, const PratciseCheckpoint& original);
    /// They and their zones are gone.
    template <class Condition>
    void Leave(Condition&& hasArrived) {
        std::erase_if(carriers, [&](const Carrier& carrier) {
            if (!hasArrived(carrier)) return false;
            carrier.man->GetObject().Destroy();
            carrier.zone->GetObject().Destroy();
            return true;
        });
    }
    /// Whoever stands goes for his goal; the zones follow their men.
    void March();
    virtual bool KnowsTricks() const { return true; }
    /// True: this was the end of the try.
    virtual bool End(bool isSuccess);

    Ref<Object> start;
    Ref<PratciseCheckpoint> finish;
    std::vector<Ref<PratciseCheckpoint>> borders;
    std::vector<Carrier> carriers;
};

}  // namespace Corvane::KeldarFootball
