#pragma once

#include "game/foundation/GameTypes.h"

namespace Corvane::Engine {
class Crowd;
class Mesh;
}

namespace Corvane::KeldarFootball {

/// What a stadium looks like: lines on the grass, goals, stands full of people, boards and floodlights. It builds all of
/// that from a few numbers when it starts; nothing here matters to the rules.
class StadiumScenery : public Component {
public:
    static void Describe(Type<StadiumScenery>& type);

    /// People wear the colours of both teams, half and half by the end that they sit at.
    void SetTeamColors(Color home, Color away);
    void SetExcitement(float amount);

    void OnStart() override;

private:
    struct Stand;
    void BuildGround();
    void BuildLines();
    void BuildGoals();
    void BuildStands();
    void BuildStand(const Stand& stand);
    void BuildBoards();
    void BuildFloodlights();
    Object& Show(std::string_view name, Mesh mesh, Color color, Object* parent = nullptr) const;

    int rows = 12;            ///< of each stand
    bool hasCorners = true;   ///< the stands close round the corners
    bool hasRoof = false;
    float fullness = 0.93f;   ///< share of the seats that are taken
    Color concrete = Color::Hex(0x4d5f70), seats = Color::Hex(0x394a5a), roof = Color::Hex(0xdfe7ef);
    Color home = Color::Hex(0xe5384f), away = Color::Hex(0x2b6fe0);
    std::vector<std::string> sponsors;
    Ref<Object> stands;  ///< turns at half time
    Ref<Object> boards;  ///< the same

    std::vector<Ref<Crowd>> crowds;
};

}  // namespace Corvane::KeldarFootball
