#pragma once

#include <vector>

#include "server/core/Player.h"
#include "server/core/SeededRandom.h"

namespace StandIn {

/// The made-up players who fill teams, races and rankings. Their ids run from 1 to `Count`, their names are unique, and
/// all of it follows from the seed.
class SimulatedPlayers {
public:
    static constexpr int Count = 600;

    SimulatedPlayers(uint64_t seed, int avatarCount);

    static bool IsSimulated(int64_t id) { return id >= 1 && id <= Count; }
    const Profile& operator[](int64_t id) const { return _profiles.at(size_t(id - 1)); }
    const std::vector<Profile>& All() const { return _profiles; }
    /// `count` different players.
    std::vector<Profile> Pick(int count, SeededRandom& random) const;

private:
    std::vector<Profile> _profiles;
};

}  // namespace StandIn
