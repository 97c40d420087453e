#pragma once

#include <memory>
#include <vector>

#include "engine/core/SceneObject.h"

class Sprite;
class SpritePage;

/// Normally a sprite's page loads even while the sprite is off the screen, so that it is ready. A scene that keeps much
/// beside the screen saves that memory with this switch, and preloads what it is about to show.
void LoadPagesOnlyOnScreen(bool isOn);
/// For a quick move across such a scene. While it is on, a sprite whose page isn't loaded appears a frame or two late
/// instead of stalling the frame.
void LoadPagesInBackground(bool isOn);
/// For the renderer: returns true while the page must not be drawn for that reason, and starts to read it.
bool IsPageOnItsWay(const std::shared_ptr<SpritePage>& page);

/// Reads sprite pages in the background and uploads them in slices, so that their first draw doesn't stall a frame, and
/// keeps them for as long as it lives. Pages that it caused to load stay for another minute, as long as there is room.
///
///     _nextSet.Add(*setTemplate.Root()->object);  // a member; start early, e.g. when the last task is bought
class PagePreload {
public:
    /// Normally all pages are read at once. Gently, one after the other is read while no other preload is busy and
    /// memory is not short.
    enum class Pace { AtOnce, Gentle };
    explicit PagePreload(Pace pace = Pace::AtOnce) : _pace(pace) {}
    PagePreload(const PagePreload&) = delete;
    PagePreload& operator=(const PagePreload&) = delete;
    ~PagePreload() { Release(); }

    /// Adds the pages of all sprites that are named in described fields below `root`, a template's or a live object.
    /// Sprites that only clips, materials or other templates name are not found.
    void Add(const SceneObject& root, Inactive inactive = Inactive::Include);
    /// Adds the pages of the sprites below `root` that lie in that part of the world.
    void AddInside(const SceneObject& root, const Rect& area, Inactive inactive = Inactive::Include);
    /// Returns true when no page is being read any more.
    bool IsReady() const;
    void Release();

private:
    void AddFields(const void* object, const ClassInfo& type);
    void AddValue(const void* value, const ValueOps& kind);
    void AddSprite(const Sprite& sprite);

    Pace _pace;
    std::vector<std::shared_ptr<SpritePage>> _pages;
};

/// Preloads the pages of everything below its object from the frame in which it starts, and releases them with the
/// object. Until the pages of the active objects are read, but for two frames at most, nothing below it is drawn. Every
/// dialog gets one from `DialogService`; put one on the root of any other template that brings its own pictures.
class PagePreloader final : public Component {
public:
    static void Describe(Description<PagePreloader>&) {}

    void OnStart() override;
    void OnDestroy() override;

    /// For the renderer: returns the objects that must not be drawn in this frame.
    static std::vector<const SceneObject*> HiddenObjects();

private:
    PagePreload _visible, _later;
    double _showAt = 0;  // at the latest
};
