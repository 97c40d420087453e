#include "engine/render/PagePreload.h"

#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/render/Textures.h"

REGISTER_COMPONENT(PagePreloader);

/// If the background threads are busy for longer, the first draw reads the pages itself.
static constexpr int MostHiddenFrames = 6;

static std::vector<Ref<PagePreloader>> Waiting;

static bool LoadsInBackground = false;
static std::vector<std::shared_ptr<SpritePage>> AskedFor;
static const EngineReset loadAtOnce([] { LoadPagesInBackground(false); });

void LoadPagesInBackground(bool isOn) {
    LoadsInBackground = isOn;
    if (isOn) return;
    for (const auto& page : std::exchange(AskedFor, {})) Textures::EndHold(page);
}

bool IsPageOnItsWay(const std::shared_ptr<SpritePage>& page) {
    if (!LoadsInBackground || page->IsLoaded()) return false;
    if (std::ranges::count(AskedFor, page) == 0) Textures::Hold(AskedFor.emplace_back(page));
    return page->IsBeingRead();
}

void PagePreload::Add(const SceneObject& root, Inactive inactive) {
    root.VisitComponents(inactive, [this](Component& component) {
        const ClassInfo& type = component.Class().Build();
        AddFields(type.WholeOf(&component), type);
    });
}

void PagePreload::AddFields(const void* object, const ClassInfo& type) {
    for (const FieldInfo& field : type.fields)
        AddValue(static_cast<const std::byte*>(object) + field.offset, *field.ops);
}

void PagePreload::AddValue(const void* value, const ValueOps& kind) {
    if (&kind == &detail::Ops<Asset<Sprite>>::value) {
        const auto& sprite = *static_cast<const Asset<Sprite>*>(value);
        const std::shared_ptr<SpritePage> page = sprite ? Textures::PageOf(*sprite) : nullptr;
        if (!page || std::ranges::count(_pages, page) > 0) return;
        _pages.push_back(page);
        Textures::Hold(page);
    } else if (kind.element) {
        size_t count = 0;
        const auto* const items = static_cast<const std::byte*>(kind.items(value, &count));
        for (size_t i = 0; i < count; ++i) AddValue(items + i * kind.element->size, *kind.element);
    } else if (kind.record) {
        AddFields(value, kind.record());
    }
}

bool PagePreload::IsReady() const { return std::ranges::none_of(_pages, &SpritePage::IsBeingRead); }

void PagePreload::Release() {
    for (const auto& page : std::exchange(_pages, {})) Textures::EndHold(page);
}

void PagePreloader::OnStart() {
    _visible.Add(*Object(), Inactive::Skip);
    _later.Add(*Object());
    _showAtFrame = Time::Frame() + MostHiddenFrames;
    if (!_visible.IsReady()) Waiting.emplace_back(this);
}

void PagePreloader::OnDestroy() {
    _visible.Release();
    _later.Release();
}

std::vector<const SceneObject*> PagePreloader::HiddenObjects() {
    std::erase_if(Waiting, [](const Ref<PagePreloader>& preloader) {
        return !preloader || preloader->_visible.IsReady() || Time::Frame() >= preloader->_showAtFrame;
    });
    std::vector<const SceneObject*> hidden;
    for (const auto& preloader : Waiting) hidden.push_back(preloader->Object());
    return hidden;
}
