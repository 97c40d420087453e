#pragma once

#include "home/pages/MainScenePage.h"

/// The films that the player has completed.
class MoviesPage final : public MainScenePage {
public:
    static void Describe(Description<MoviesPage>& d);
};
