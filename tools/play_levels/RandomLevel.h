#pragma once

#include <cstdint>
#include <memory>

namespace Data::Level {
class LevelData;
}

/// A board nobody would author: any shape with holes anywhere, every kind of item next to every other, on bubbles, in
/// cages and and falling in.
std::shared_ptr<Data::Level::LevelData> MakeRandomLevel(uint32_t seed);
