/*
 * Places a side panel in the home scene and stacks its displays in slots from the top down.
 * `Initialize` subscribes to the events that the derived panel names, and each of them starts a
 * new arrangement. An arrangement resets the slot counter, lets the derived panel visit its
 * displays, and repeats if another request came in meanwhile.
 */
#include "event_ui/EventDisplayPanel.h"

#include "app/camera/CameraService.h"
#include "app/log/Attempt.h"
#include "app/log/LogManager.h"
#include "event_ui/marathon/MarathonProgressPanel.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"

static constexpr float SideDistance = 3.5f, WideSideDistance = 4.65f;
static constexpr float BelowTopBar = 2.65f, BelowMarathonBar = 4;
// A slot is 2.5 * 0.9 = 2.25 high, so the first three displays sit at y 0.05, -2.2 and -4.45.
static constexpr float DisplayScale = 0.9f, SlotHeight = 2.5f * DisplayScale, FirstSlotY = 0.05f;
static constexpr int MaxRepeatedPasses = 4;

void EventDisplayPanel::Describe(Description<EventDisplayPanel>& d) { FIELD(Container); }

void EventDisplayPanel::Initialize() {
    Object()->SetLocalPosition(GetTargetPosition());
    for (Event<>* const changed : GetChangeEvents()) Listen(*changed, [this] { TryCreateEventDisplays(); });
    TryCreateEventDisplays();
}

Vec3 EventDisplayPanel::GetTargetPosition() const {
    const Panels& panels = *MainSceneUI::Instance().Panels;
    const float distance = CameraService::Instance().Ratio < AspectRatio::Ratio9x16 ? WideSideDistance : SideDistance;
    const float drop = panels.MarathonProgressPanel->IsContentActive() ? BelowMarathonBar : BelowTopBar;
    return {GetDirection() == Direction::Left ? -distance : distance, panels.TopPanel->GetTopPosition() - drop, 0};
}

void EventDisplayPanel::UpdatePosition() {
    // Keeps the current x, so that a sideways slide in progress isn't cut short.
    Object()->SetLocalPosition(Vec3(Object()->LocalPosition().x, GetTargetPosition().y, 0));
}

void EventDisplayPanel::TryCreateEventDisplays() {
    // Setting up a display may lead back here. A nested pass would reset `_offset` in the middle
    // of the outer one, so the request is only noted.
    if (_isArranging) {
        _displayOrderRefreshRequired = true;
        return;
    }
    _isArranging = true;
    Attempt(LogTag::EventDisplay, "Arranging the event displays", [this] { ArrangeUntilStable(); });
    // If this stayed set, later requests would only be noted and not carried out.
    _isArranging = false;
}

void EventDisplayPanel::ArrangeUntilStable() {
    // One regular pass and up to four repeats, so five at most. The error below is reached only if
    // the fifth also ends with a request.
    for (int pass = 0; pass <= MaxRepeatedPasses; ++pass) {
        if (pass > 0)
            LogManager::LogWarning(LogTag::EventDisplay, "Recursive call in try create event display is detected.");
        _offset = 0;
        // Cleared before the pass, so that a request made during it is still there for the check
        // afterwards.
        _displayOrderRefreshRequired = false;
        TryCreateEventDisplaysForPanel();
        if (!_displayOrderRefreshRequired) return;
    }
    LogManager::LogError(LogTag::EventDisplay,
                         Format("Try create event display recursively called more than {0} times.", MaxRepeatedPasses));
}

void EventDisplayPanel::ResizeAndRepositionEventDisplay(EventDisplayBase& display, const std::string& name) {
    display.SetPosition({0, FirstSlotY - SlotHeight * float(_offset), 0});
    display.SetScale(DisplayScale);
    LogManager::LogInfo(LogTag::EventDisplay,
                        Format("{0} -- {1} position set with offset {2}", EnumName(GetDirection()), name, _offset));
    // Advances only for displays that are placed, so a hidden one leaves no gap.
    ++_offset;
}
