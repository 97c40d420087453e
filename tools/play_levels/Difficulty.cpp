#include "play_levels/Difficulty.h"

#include "tutorials/ItemIntroductionLevels.h"

namespace {

constexpr int LastGentleLevel = 10, Period = 20;
/// The place of a period's second hard level varies, so that players don't feel a beat.
constexpr int SecondHardPlaces[] = {17, 5, 16, 6, 15, 4, 14, 7};
constexpr double WaveStart = 0.79, WaveEnd = 0.58;

}  // namespace

Difficulty::Mark Difficulty::PlannedMark(int levelNo) {
    if (levelNo < Period) return Normal;
    const int place = levelNo % Period;
    if (place == Period / 2) return SuperHard;
    return place == 0 || place == SecondHardPlaces[size_t(levelNo / Period) % std::size(SecondHardPlaces)] ? Hard
                                                                                                           : Normal;
}

Difficulty::Band Difficulty::BandOf(int levelNo, int mark) {
    if (mark == Hard) return {0.25, 0.40, 0.325};
    if (mark == SuperHard) return {0.10, 0.20, 0.15};
    if (levelNo <= LastGentleLevel ||
        ItemIntroductionLevels::GetAvailableTutorialItemType(levelNo) != ItemIntroductionLevels::TutorialIsNotAvailable)
        return {0.90, 1, 0.97};

    int first = levelNo, last = levelNo;
    while (first - 1 > LastGentleLevel && PlannedMark(first - 1) == Normal) --first;
    while (PlannedMark(last + 1) == Normal) ++last;
    return {0.45, 0.90, WaveStart + (WaveEnd - WaveStart) * (levelNo - first) / std::max(1, last - first)};
}
