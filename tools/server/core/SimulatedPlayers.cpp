#include "server/core/SimulatedPlayers.h"

namespace StandIn {
namespace {

constexpr int LowestLevel = 21, HighestLevel = 1000;

constexpr const char* GivenNames[] = {
    "Ada",  "Amir",  "Anouk", "Bea",   "Bruno", "Carla", "Chen", "Dara",  "Diego", "Elif",  "Emil",  "Farah",
    "Finn", "Greta", "Hana",  "Hugo",  "Ines",  "Ivan",  "Jade", "Jonas", "Kai",   "Kemal", "Lena",  "Luca",
    "Maja", "Mateo", "Mina",  "Nadia", "Noor",  "Olga",  "Omar", "Paolo", "Pia",   "Priya", "Quinn", "Ravi",
    "Rosa", "Sami",  "Sofia", "Sven",  "Tara",  "Theo",  "Ulla", "Vera",  "Wanda", "Yara",  "Yuki",  "Zoe",
};
constexpr const char* Moods[] = {"Lucky", "Sunny", "Turbo", "Sleepy", "Jolly", "Cosmic", "Mighty", "Fancy",
                                 "Swift", "Tiny",  "Brave", "Silent", "Retro", "Golden", "Clever", "Wild"};
constexpr const char* Things[] = {"Popcorn", "Otter", "Diva",  "Rocket", "Panda",  "Reel",   "Mango", "Cameo",
                                  "Fox",     "Extra", "Pixel", "Waffle", "Gaffer", "Walrus", "Star",  "Biscuit"};

template <size_t N> std::string OneOf(const char* const (&words)[N], SeededRandom& random) {
    return words[random.Next() % N];
}

/// At most 13 characters.
std::string MakeName(SeededRandom& random) {
    const std::string given = OneOf(GivenNames, random);
    const std::string mood = OneOf(Moods, random);
    switch (random.Between(0, 4)) {
        case 0: return given;
        case 1: return given + std::to_string(random.Between(30, 60));
        case 2: return given + " " + char('A' + random.Between(0, 19));
        case 3: return mood + given;
        default: return mood + OneOf(Things, random);
    }
}

}  // namespace

SimulatedPlayers::SimulatedPlayers(uint64_t seed, int avatarCount) {
    std::set<std::string> names;
    for (int id = 1; id <= Count; ++id) {
        SeededRandom random(seed, "player", {id});
        const double progress = random.Fraction();  // squared below: most players are at low levels
        Profile profile{.id = id,
                        .avatarId = random.Between(1, avatarCount),
                        .level = LowestLevel + int(progress * progress * (HighestLevel - LowestLevel))};
        do profile.name = MakeName(random);
        while (!names.insert(profile.name).second);
        _profiles.push_back(std::move(profile));
    }
}

std::vector<Profile> SimulatedPlayers::Pick(int count, SeededRandom& random) const {
    std::vector<Profile> picked = _profiles;
    random.Shuffle(picked);
    picked.resize(size_t(std::min(count, Count)));
    return picked;
}

}  // namespace StandIn
