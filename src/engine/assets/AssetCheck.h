#pragma once

#include <string>
#include <vector>

/// Adds a rule of the game to `game --check`, with one line in a .cpp file:
///
///     static const AssetCheck check(FindMissingSounds);
class AssetCheck {
public:
    /// Returns one line for each problem.
    using Function = std::vector<std::string> (*)();

    explicit AssetCheck(Function function) { All().push_back(function); }

    static std::vector<Function>& All() {
        static std::vector<Function> functions;
        return functions;
    }
};
