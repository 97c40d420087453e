#pragma once

#include <span>

/// Sets up the services that live as long as the application, in their one order.
class GameServices {
public:
    struct Step {
        const char* name;
        void (*run)();
        bool isEssential = false;
    };
    static std::span<const Step> Steps();
    /// A step that fails is logged and reported, and the next one follows. Returns false, without running the rest, if
    /// an essential step fails.
    static bool SetUp(std::span<const Step> steps = Steps());
};
