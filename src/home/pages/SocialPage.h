#pragma once

#include "home/pages/MainScenePage.h"

/// The player's team, or a way to one.
class SocialPage final : public MainScenePage {
public:
    static void Describe(Description<SocialPage>& d);
};
