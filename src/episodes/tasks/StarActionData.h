#pragma once

#include <cstdint>

/// What paying for a task leads to, besides its piece of the set.
enum class StarActionType {
    Reveal = 0,
    RevealAndNextSet = 1,    // a gift box, then the next set
    RevealAndNextMovie = 2,  // the chest, then the next episode
    RevealAndNextSetWithoutReward = 3,
};

enum class StarActionState { Available = 0, Upcoming = 1, Done = 2 };

/// One task of an episode: a row of the built-in table, which lives as long as the program.
struct StarActionData {
    int EpisodeId;
    int ActionId;  // counted from 1 within the episode
    int SetNo;
    float MapPosition;  // of its set, in page widths along the strip of all episodes
    int StarAmount;
    const char* Text;
    const char* PrerequisiteText;  // empty, or a condition on task ids of the same episode
    StarActionType Type;

    /// These two need the home scene.
    StarActionState State() const;
    bool Done() const { return State() == StarActionState::Done; }

    bool HasGift() const {
        return Type == StarActionType::RevealAndNextSet || Type == StarActionType::RevealAndNextMovie;
    }
    bool LeadsToNextSet() const {
        return Type == StarActionType::RevealAndNextSet || Type == StarActionType::RevealAndNextSetWithoutReward;
    }
};

enum class StarGiftType { GiftBox = 1, Chest = 2 };

/// A gift on an episode's progress bar.
struct StarGiftData {
    int Id;
    int EpisodeId;
    int Position;  // the number of done tasks at which it is reached
    StarGiftType Type;
};

/// The done tasks of one episode, in the form in which they are stored: task n is bit n - 1.
struct DoneTasks {
    int64_t Bits = 0;

    bool Has(int actionId) const { return actionId >= 1 && actionId <= 63 && (Bits >> (actionId - 1) & 1); }
    void Add(int actionId) { Bits |= int64_t(1) << (actionId - 1); }
};
