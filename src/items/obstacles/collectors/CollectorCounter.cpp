/*
 * Tracks cubes from sending to arrival: a sent cube takes up room at once, and its arrival only
 * moves it from waiting to counted.
 */
#include "items/obstacles/collectors/CollectorCounter.h"

#include "app/ui/text/BitmapNumberDisplay.h"
#include "board/StateService.h"

void CollectorCounter::Initialize(int capacity, BitmapNumberDisplay& display) {
    _capacity = capacity;
    _display = &display;
    UpdateDisplay();
}

bool CollectorCounter::OnCubeSent() {
    ++_waitingCount;
    // With a capacity of 5, three arrived and two flying give 0. A surplus cube gives -1 and does
    // not report the filling again.
    if (Room() != 0) return false;
    StateService& state = StateService::Instance();
    _inputHold = state.InputLock.Hold();
    _logicHold = state.LogicLock.Hold();
    return true;
}

void CollectorCounter::OnCubeArrived() {
    ++_count;
    --_waitingCount;
    UpdateDisplay();
}

void CollectorCounter::ReleaseBoard() {
    _logicHold.Release();
    _inputHold.Release();
}

void CollectorCounter::UpdateDisplay() const {
    if (Remaining() < 0) return;
    _display->Object()->SetLocalPosition(Vec2(Remaining() > 9 ? 0.073f : 0.09f, 0));
    _display->Show(Remaining());
}
