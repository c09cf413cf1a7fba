#pragma once

#include <memory>

#include "engine/scene/World.h"
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

/// Base class for gallery pages, each of which demonstrates one engine feature. Create a page's objects as children of
/// its own object, or of UiArea() for UI, so that they are destroyed with the page.
class GalleryPage : public Component {
public:
    static void Describe(Type<GalleryPage>&) {}
    /// The text shown on the page: one or two sentences on what to look at and what to try.
    virtual std::string_view Description() const = 0;
    /// How long the page is shown in headless mode, in seconds.
    virtual float DisplayTime() const { return 3; }

protected:
    /// The parent for the page's UI objects, 1000 x 800 layout units in size.
    Object& UiArea() const;
    /// The parent for UI objects that cover the whole screen, such as dialogs.
    Object& FullScreenArea() const;
    /// Aims the gallery's camera at a point, from the given distance and height.
    void AimCamera(Vec3 point, float distance, float height = 6) const;
    /// Prints a line of results in headless mode. Otherwise does nothing.
    void ReportLine(std::string_view line) const;
};

/// The registry of gallery pages, sorted by `order`. Each page registers itself in its own source file:
///
///     const GalleryPageRegistration<PhysicsPage> kPhysicsPage("physics", 20);
class GalleryPages {
public:
    struct Entry {
        int order;
        std::string name;  ///< the scene "gallery/NAME" opens this page
        const ComponentType* type;
    };
    static const std::vector<Entry>& All() { return List(); }
    static void Add(Entry entry);

private:
    static std::vector<Entry>& List();
};
template <class T>
struct GalleryPageRegistration : ComponentRegistration<T> {
    GalleryPageRegistration(std::string_view name, int order) {
        GalleryPages::Add({order, std::string(name), &ComponentTypeOf<T>()});
    }
};

/// Shows one gallery page at a time. The player switches pages with the arrow keys or buttons. In headless mode, pages
/// advance automatically, unless the scene name selects a page.
class Gallery : public Component {
public:
    static void Describe(Type<Gallery>& type);
    void Next() { ShowPage(pageIndex + 1); }
    void Previous() { ShowPage(pageIndex - 1); }

    void OnStart() override;
    void Update() override;

private:
    void ShowPage(int index);

    Ref<Text> title, description;
    Ref<Object> pageArea;
    Ref<Object> pageObject;
    int pageIndex = 0;
    bool isSinglePage = false;
    double pageStartTime = 0;
};

}  // namespace Corvane::Engine
