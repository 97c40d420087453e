#pragma once

#include <span>

/// Sets up the services that live as long as the application, in their one order.
class GameServices {
public:
    struct Step {
        const char* name;
        void (*run)();
    };
    static std::span<const Step> Steps();
    /// A step that fails is logged and reported, and the next one follows.
    static void SetUp(std::span<const Step> steps = Steps());
};
