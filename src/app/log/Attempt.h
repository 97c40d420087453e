#pragma once

#include <stdexcept>

#include "app/log/LogManager.h"

/// Runs a step that must not keep later steps from running: exceptions are logged and reported. Returns true if it
/// didn't throw.
template <class F> bool Attempt(LogTag tag, const std::string& what, F&& step) {
    try {
        step();
        return true;
    } catch (const std::exception& e) {
        LogManager::LogError(tag, what + " failed: " + e.what());
        return false;
    }
}
