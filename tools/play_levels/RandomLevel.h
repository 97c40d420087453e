#pragma once

#include <cstdint>
#include <memory>

namespace Data::Level {
class LevelData;
}

/// Creates a random board: any shape with holes anywhere, and every kind of item next to every other, on bubbles, in
/// cages and in the refill.
std::shared_ptr<Data::Level::LevelData> MakeRandomLevel(uint32_t seed);
