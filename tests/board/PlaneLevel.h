#pragma once

#include "board/TestLevel.h"

class PlaneProgressBarController;

/// A test level with a plane progress bar: points fill it, and plane machines fly onto the board.
class PlaneLevel final : public TestLevel {
public:
    /// `targets`: points for each plane machine.
    PlaneLevel(std::string_view picture, std::vector<int> targets, Options options = {});

    PlaneProgressBarController& Bar() const;
    /// Points that no item has earned and no spark carries.
    void AddPoints(int points);
    /// Steps until a plane has been on its way for so long.
    void RunIntoFlight(float seconds);
};
