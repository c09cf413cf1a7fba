#pragma once

#include <memory>

#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

/// A gallery page, which demonstrates one engine feature. All its objects are below its own one, or below `Board` for
/// UI, so that they are destroyed with it.
class GalleryPage : public Component {
public:
    static void Describe(Type<GalleryPage>&) {}
    /// One or two sentences about what to see and try.
    virtual std::string_view Note() const = 0;
    /// Seconds until the next page in a run without a player.
    virtual float ShowTime() const { return 3; }

protected:
    /// The part of the screen for UI, 1000 by 800 units.
    Object& Board() const;
    /// The whole screen, for dialogs and other UI with a backdrop.
    Object& WholeScreen() const;
    /// Points the gallery's camera at a position, from a distance.
    void LookAt(Vec3 point, float distance, float height = 6) const;
    /// Reports a line in runs without a player.
    void Say(std::string_view line) const;
};

/// The list of all pages. Each page registers itself in its source file:
///
///     const RegisterPage<PhysicsPage> kPhysicsPage("physics", 20);
class GalleryPages {
public:
    struct Entry {
        int order;
        std::string name;  ///< "gallery/NAME" opens the page
        const ComponentType* type;
    };
    static const std::vector<Entry>& All() { return List(); }
    static void Add(Entry entry);

private:
    static std::vector<Entry>& List();
};
template <class T>
struct RegisterPage : Register<T> {
    RegisterPage(std::string_view name, int order) {
        GalleryPages::Add({order, std::string(name), &ComponentTypeOf<T>()});
    }
};

/// Switches pages with arrow keys or buttons, or automatically in runs without a player.
class Gallery : public Component {
public:
    static void Describe(Type<Gallery>& type);
    void Next() { Show(page + 1); }
    void Previous() { Show(page - 1); }

    void OnStart() override;
    void Update() override;

private:
    void Show(int index);

    Ref<Text> title, note;
    Ref<Object> board;
    Ref<Object> current;
    int page = 0;
    bool staysOnPage = false;
    double shownSince = 0;
};

}  // namespace Corvane::Engine
