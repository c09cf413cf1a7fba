#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Sits in the scene that the app starts in and brings the splash screen.
class Bootstrap : public Component {
public:
    static void Describe(Type<Bootstrap>& type);
    static Bootstrap* Instance() { return instance; }
    bool IsLoading() const { return loading; }
    /// Puts a scene beside this one, in place of the one before. Ignored while another is on its way.
    void LoadScene(int sceneId);

    void OnCreate() override { instance = this; }
    void OnStart() override;
    void OnDestroy() override;

private:
    Routine Load(int sceneId);
    Ref<Scene> current;  ///< beside its own
    bool loading = false;
    static inline Bootstrap* instance = nullptr;
};

}  // namespace Corvane::KeldarFootball
