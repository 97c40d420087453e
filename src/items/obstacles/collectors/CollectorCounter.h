#pragma once

#include "app/util/LockCounter.h"

class BitmapNumberDisplay;

/// Counts the cubes of a glove or wall: those that have arrived and those that are still flying.
class CollectorCounter {
public:
    void Initialize(int capacity, BitmapNumberDisplay& display);

    /// The number of cubes that may still be sent.
    int Room() const { return _capacity - _count - _waitingCount; }
    /// The number on the display. It is negative when more cubes have arrived than were needed.
    int Remaining() const { return _capacity - _count; }
    bool IsAnyInFlight() const { return _waitingCount > 0; }
    bool IsComplete() const { return !IsAnyInFlight() && Remaining() <= 0; }

    /// Returns true for the cube that fills the collector. From then on input is locked, and the move does not end,
    /// until `ReleaseBoard`.
    bool OnCubeSent();
    void OnCubeArrived();
    void ReleaseBoard();

private:
    void UpdateDisplay() const;

    BitmapNumberDisplay* _display = nullptr;  // a part of the collector
    int _capacity = 0, _count = 0, _waitingCount = 0;
    LockHold _inputHold, _logicHold;
};
