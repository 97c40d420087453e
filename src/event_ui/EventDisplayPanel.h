#pragma once

#include "app/resources/CreateFromTemplate.h"
#include "event_ui/EventDisplayBase.h"
#include "home/pages/IHomePageAnimated.h"

/// A column of running events beside the episode page. `EventDisplayPanels.cpp` lists what each side shows.
class EventDisplayPanel : public Component, public IHomePageAnimated {
public:
    static void Describe(Description<EventDisplayPanel>& d);

    Ref<SceneObject> Container;

    void Initialize();
    /// Creates, removes and places the displays. Call it whenever the set of running events may have changed; a call
    /// from inside a pass leads to one more pass.
    void TryCreateEventDisplays();
    /// Moves the panel up or down to make room for the marathon's bar.
    void UpdatePosition();
    virtual Direction GetDirection() const = 0;
    /// Returns null if the panel shows no such display.
    template <class Display> Display* FindDisplay() const { return Container->GetComponentBelow<Display>(); }

    Vec3 GetTargetPosition() const override;
    Vec2 GetBoundingBox() const override { return {1.75f, 8}; }
    SceneObject* GetTransform() const override { return Object(); }

protected:
    /// Sideways only, since a marathon may arrive during the slide and change the height.
    Tween SlideTo(Vec3 position, float duration) const override { return MoveWorldXTo(Object(), position.x, duration); }
    /// Returns the events after which the displays are arranged again.
    virtual std::vector<Event<>*> GetChangeEvents() = 0;
    /// Visits the displays from top to bottom.
    virtual void TryCreateEventDisplaysForPanel() = 0;

    enum class WhenOver { Destroy, Keep };  // a kept display removes itself
    /// Creates and places the display if its event runs, and returns whether it does.
    template <class Display>
    bool Arrange(Ref<Display>& display, const std::string& name, WhenOver whenOver = WhenOver::Destroy) {
        if (!Display::ShouldBeShown()) {
            if (display && whenOver == WhenOver::Destroy) display->Destroy();
            return false;
        }
        if (!display) {
            display = &CreateFromTemplate<Display>(Display::TemplatePath, Container.Get());
            display->Initialize();
        }
        if (display) ResizeAndRepositionEventDisplay(*display, name);
        return bool(display);
    }
    /// Puts the display in the next free slot.
    void ResizeAndRepositionEventDisplay(EventDisplayBase& display, const std::string& name);

private:
    void ArrangeUntilStable();

    int _offset = 0;  // the next free slot
    bool _isArranging = false, _displayOrderRefreshRequired = false;
};
