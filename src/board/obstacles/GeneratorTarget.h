#pragma once

class Cell;

/// A cell that something could be thrown into.
struct GeneratorTarget {
    ::Cell* Cell = nullptr;
    int Priority = 0;
    bool operator==(const GeneratorTarget&) const = default;
};
