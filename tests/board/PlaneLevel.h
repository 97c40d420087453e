#pragma once

#include "board/TestLevel.h"

class PlaneProgressBarController;

/// A test level with a plane progress bar: points fill it, and plane machines fly onto the board.
class PlaneLevel final : public TestLevel {
public:
    /// `targets`: points for each plane machine.
    PlaneLevel(std::string_view picture, std::vector<int> targets, Options options = {});

    PlaneProgressBarController& Bar() const;
    /// Adds points directly, without an item or sparks.
    void AddPoints(int points);
    /// Steps until a plane has been flying for `seconds`.
    void RunIntoFlight(float seconds);
};
