/*
 * Asks early for the texture pages that objects need, and names the objects to hide until their
 * pages are there. Sprites are found by walking the described fields of each component, down
 * through lists and records. A page is held once per `PagePreload` and let go in `Release`. A
 * preloader's object stays hidden until its visible pages are read or `MostHiddenSeconds` have
 * passed.
 */
#include "engine/render/PagePreload.h"

#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Textures.h"

REGISTER_COMPONENT(PagePreloader);

/// Two frames at 60 Hz. If the background threads are busy for longer, the first draw waits for them.
static constexpr double MostHiddenSeconds = 0.033;

static std::vector<Ref<PagePreloader>> Waiting;

static bool LoadsInBackground = false;
static std::vector<std::shared_ptr<SpritePage>> AskedFor;
static const EngineReset loadAtOnce([] {
    LoadsInBackground = false;
    // Empties the list before ending the holds, so none ends twice.
    for (const auto& page : std::exchange(AskedFor, {})) Textures::EndHold(page);
});

void LoadPagesInBackground(bool isOn) { LoadsInBackground = isOn; }

bool IsPageOnItsWay(const std::shared_ptr<SpritePage>& page) {
    if (!LoadsInBackground || page->IsLoaded()) return false;
    // The first question takes the hold; later ones find the page in the list.
    if (std::ranges::count(AskedFor, page) == 0) Textures::Hold(AskedFor.emplace_back(page));
    return page->IsComing();
}

/// Pages that are still on their way when the switch is turned off are held until then, so that a draw only waits for
/// the rest.
static void ReleaseArrivedPages() {
    if (LoadsInBackground) return;
    std::erase_if(AskedFor, [](const std::shared_ptr<SpritePage>& page) {
        // `erase_if` tests each page exactly once, so each hold ends once.
        if (page->IsComing()) return false;
        Textures::EndHold(page);
        return true;
    });
}

void PagePreload::Add(const SceneObject& root, Inactive inactive) {
    root.VisitComponents(inactive, [this](Component& component) {
        const ClassInfo& type = component.Class().Build();
        // Offsets count from the whole object, whose address may differ from that of its
        // `Component` part.
        AddFields(type.WholeOf(&component), type);
    });
}

void PagePreload::AddFields(const void* object, const ClassInfo& type) {
    for (const FieldInfo& field : type.fields)
        AddValue(static_cast<const std::byte*>(object) + field.offset, *field.ops);
}

void PagePreload::AddValue(const void* value, const ValueOps& kind) {
    // The address of the operations table tells the type. Lists step by their element's size,
    // records go back to `AddFields`, and other kinds are passed over.
    if (&kind == &detail::Ops<Asset<Sprite>>::value) {
        if (const auto& sprite = *static_cast<const Asset<Sprite>*>(value)) AddSprite(*sprite);
    } else if (kind.element) {
        size_t count = 0;
        const auto* const items = static_cast<const std::byte*>(kind.items(value, &count));
        for (size_t i = 0; i < count; ++i) AddValue(items + i * kind.element->size, *kind.element);
    } else if (kind.record) {
        AddFields(value, kind.record());
    }
}

void PagePreload::AddSprite(const Sprite& sprite) {
    const std::shared_ptr<SpritePage>& page = Textures::PageOf(sprite);
    // One hold per page however many sprites share it, matching the single `EndHold` in `Release`.
    if (!page || std::ranges::count(_pages, page) > 0) return;
    _pages.push_back(page);
    _pace == Pace::AtOnce ? Textures::Hold(page) : Textures::HoldForLater(page);
}

void PagePreload::AddInside(const SceneObject& root, const Rect& area, Inactive inactive) {
    for (const SpriteRenderer* const renderer : root.GetComponentsBelow<SpriteRenderer>(inactive))
        if (renderer->GetSprite() && renderer->Bounds().Overlaps(area)) AddSprite(*renderer->GetSprite());
}

bool PagePreload::IsReady() const { return std::ranges::none_of(_pages, &SpritePage::IsBeingRead); }

void PagePreload::Release() {
    for (const auto& page : std::exchange(_pages, {})) Textures::EndHold(page);
}

void PagePreloader::OnStart() {
    // Only the pages in `_visible` delay the showing; those in `_later` are never waited for.
    _visible.Add(*Object(), Inactive::Skip);
    _later.Add(*Object());
    _showAt = Time::Real() + MostHiddenSeconds;
    if (!_visible.IsReady()) Waiting.emplace_back(this);
}

void PagePreloader::OnDestroy() {
    _visible.Release();
    _later.Release();
}

std::vector<const SceneObject*> PagePreloader::HiddenObjects() {
    ReleaseArrivedPages();
    // A destroyed, ready or overdue preloader leaves for good: only `OnStart` adds one, so its
    // object isn't hidden again.
    std::erase_if(Waiting, [](const Ref<PagePreloader>& preloader) {
        return !preloader || preloader->_visible.IsReady() || Time::Real() >= preloader->_showAt;
    });
    std::vector<const SceneObject*> hidden;
    for (const auto& preloader : Waiting) hidden.push_back(preloader->Object());
    return hidden;
}
