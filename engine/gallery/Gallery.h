#pragma once

#include <memory>

#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

/// A page of the gallery: shows one service at work, and how it is used. Everything that it makes hangs below its own
/// object, or below `Board` for what lies on the screen, and goes with it.
class GalleryPage : public Component {
public:
    static void Describe(Type<GalleryPage>&) {}
    /// A sentence or two: what there is to see and to try.
    virtual std::string_view Note() const = 0;
    /// How long it shows itself when nobody watches.
    virtual float ShowTime() const { return 3; }

protected:
    /// A part of the screen, 1000 by 800 units, for pages that show screens.
    Object& Board() const;
    /// All of the screen, for dialogs and whatever else has a backdrop.
    Object& WholeScreen() const;
    /// The one camera of the gallery, looking at a point from a distance.
    void LookAt(Vec3 point, float distance, float height = 6) const;
    /// One line of a headless run.
    void Say(std::string_view line) const;
};

/// Adds a page. In its source file: `const RegisterPage<PhysicsPage> kPhysicsPage("physics", 20);`
class GalleryPages {
public:
    struct Entry {
        int order;
        std::string name;  ///< also what comes behind "gallery/" to open it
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

/// Turns the pages: arrow keys or buttons; by itself when nobody watches.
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
