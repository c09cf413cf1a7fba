#include "engine/gallery/Gallery.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/scene/Camera.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<Gallery> kGallery;
}

std::vector<GalleryPages::Entry>& GalleryPages::List() {
    static std::vector<Entry> pages;
    return pages;
}

void GalleryPages::Add(Entry entry) {
    auto& pages = List();
    const auto sortKey = [](const Entry& page) { return std::tuple(page.order, page.name); };
    pages.insert(std::ranges::upper_bound(pages, sortKey(entry), {}, sortKey), std::move(entry));
}

Object& GalleryPage::UiArea() const { return *GetWorld().FindObject("Board"); }

Object& GalleryPage::FullScreenArea() const { return UiArea().GetInParents<Canvas>()->GetObject(); }

void GalleryPage::AimCamera(Vec3 point, float distance, float height) const {
    Object& camera = Camera::Main(GetWorld())->GetObject();
    const Vec3 from = point + Vec3(0, height, -distance);
    camera.SetPositionAndRotation(from, LookRotation(point - from));
}

void GalleryPage::ReportLine(std::string_view line) const {
    if (!GetWorld().hasWindow) Report(line);
}

void Gallery::Describe(Type<Gallery>& type) {
    type.Fields<&Gallery::title, &Gallery::description, &Gallery::pageArea>();
    type.Action("Next", &Gallery::Next);
    type.Action("Previous", &Gallery::Previous);
}

void Gallery::OnStart() {
    const std::string& pageName = GetObject().GetScene()->options;
    const auto& pages = GalleryPages::All();
    const auto found = std::ranges::find(pages, pageName, &GalleryPages::Entry::name);
    isSinglePage = found != pages.end();
    if (!isSinglePage) GetWorld().GetService<DefaultRunTime>().seconds = 0;
    if (!isSinglePage && !pageName.empty()) RejectScene(GetWorld(), "there is no page \"" + pageName + "\"");
    ShowPage(isSinglePage ? int(found - pages.begin()) : 0);
}

void Gallery::ShowPage(int index) {
    const auto& pages = GalleryPages::All();
    pageIndex = (index + int(pages.size())) % int(pages.size());
    if (pageObject) pageObject->Destroy();
    for (Object* child : pageArea->Children()) child->Destroy();
    Object& object = GetWorld().Create(pages[size_t(pageIndex)].name);
    pageObject = &object;
    const auto& newPage = dynamic_cast<GalleryPage&>(object.Add(*pages[size_t(pageIndex)].type));
    title->SetContent(pages[size_t(pageIndex)].name);
    description->SetContent(newPage.Description());
    pageStartTime = GetWorld().clock.RealTime();
    if (!GetWorld().hasWindow) Report(Format("page name={0}", pages[size_t(pageIndex)].name));
}

void Gallery::Update() {
    const Input& input = GetWorld().GetService<Input>();
    if (input.WasKeyPressed(Key::Right)) Next();
    if (input.WasKeyPressed(Key::Left)) Previous();
    if (GetWorld().hasWindow || isSinglePage) return;
    if (GetWorld().clock.RealTime() - pageStartTime < pageObject->Get<GalleryPage>()->DisplayTime()) return;
    if (pageIndex + 1 == int(GalleryPages::All().size())) return GetWorld().Quit();
    Next();
}

}  // namespace Corvane::Engine
