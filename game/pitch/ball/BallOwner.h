#pragma once

#include "engine/draw/Models.h"
#include "game/pitch/contracts/FieldObject.h"

namespace Corvane::KeldarFootball {

class AbstractController;
class BallController;
class Team;

/// Base class of footballers, who can own the ball. An AbstractController moves the footballer's body.
class BallOwner : public FieldObject {
public:
    static void Describe(Engine::Type<BallOwner>& type);

    bool isDummy = false;  ///< an invisible placeholder in matches without goalkeepers, who only takes goal kicks
    Ref<Team> parentTeam;
    Ref<BallController> ball;  ///< nullptr if the footballer doesn't have the ball
    int generation = int(PlayerGeneration::First);

    Team* ParentTeam() const { return parentTeam; }
    BallController* Ball() const { return ball; }
    AbstractController* Controller() const { return controller; }
    bool BallInHands() const { return ballInHands; }
    bool HasBall() const { return bool(ball); }

    Vec3 CameraAnchorPosition() const override;
    void PlaceOnGround(Vec3 position) override;
    void SetAngle(float degrees);
    Vec3 Forward() const { return Flat(GetObject().Forward()); }

    /// Whether both are the same footballer, with the same ID, shirt number and team.
    bool Equals(const BallOwner* other) const;
    virtual int ID() const { return 0; }
    virtual int PlayerNumber() const { return playerNumber; }
    virtual void SetPlayerNumber(int number) { playerNumber = number; }

    virtual bool IsLocked() const { return isLocked; }
    virtual void Lock(bool locked) { isLocked = locked; }
    virtual bool CanTackle() const { return false; }
    virtual bool CanMove() const { return false; }
    virtual bool CanPass() const { return false; }
    virtual bool CanShoot() const { return false; }
    virtual bool CanBeFocused() const { return false; }
    virtual bool CanBeTackled() const { return true; }
    virtual bool CanBeSlided() const { return true; }
    virtual bool IsFocusing() const { return false; }
    virtual FieldObject* FocusTarget() const { return nullptr; }
    virtual void ClearFocus() {}

    /// Gives the ball to this footballer, even if another one has it. If `toHands` is true, he holds it in his hands.
    /// Pass nullptr to make him release the ball.
    void GiveBall(BallController* newBall, bool toHands = false) { GiveBall(newBall, toHands, true, true); }
    virtual void GiveBall(BallController* newBall, bool toHands, bool changeParent, bool shouldNotifyMatch);

    /// Sets the materials of the footballer's body, in the order of FigurePart.
    void SetMaterials(const std::vector<Material>& materials);
    /// The materials from the first call of SetMaterials. Later calls don't change them.
    const std::vector<Material>& MaterialsThirdGen() const { return materialsThirdGen; }
    /// Replaces the texture of the footballer's shirt.
    void SetShirt(const Asset<Picture>& shirt);

    virtual bool IsPlayerControlled() const { return isPlayerControlled; }
    virtual void SetIsPlayerControlled(bool controlled);

    void OnCreate() override;

protected:
    Ref<AbstractController> controller;
    bool ballInHands = false;
    bool isLocked = false;  ///< busy with an action
    int playerNumber = 0;
    bool isPlayerControlled = false;

private:
    std::vector<Material> materialsThirdGen;
};

}  // namespace Corvane::KeldarFootball
