#pragma once

#include <stdexcept>

#include "app/log/LogManager.h"

/// For steps that others must follow whatever happens: what this one throws is logged and reported. True when it threw
/// nothing.
template <class F> bool Attempt(LogTag tag, const std::string& what, F&& step) {
    try {
        step();
        return true;
    } catch (const std::exception& e) {
        LogManager::LogError(tag, what + " failed: " + e.what());
        return false;
    }
}
