#include "play_levels/Difficulty.h"

#include "tutorials/ItemIntroductionLevels.h"

namespace {

constexpr int LastGentleLevel = 10, LastShortLevel = 59, LastLearningLevel = 100, Period = 20;
/// The place of a period's second hard level varies, so that players don't feel a beat.
constexpr int SecondHardPlaces[] = {17, 5, 16, 6, 15, 4, 14, 7};
constexpr double WaveStart = 0.79, WaveEnd = 0.58;

/// Changes from the first band to the last one while the players learn.
Difficulty::Band Between(const Difficulty::Band& first, const Difficulty::Band& last, int levelNo) {
    const double way = double(Difficulty::ExperienceAt(levelNo));
    return {std::lerp(first.least, last.least, way), std::lerp(first.most, last.most, way),
            std::lerp(first.target, last.target, way)};
}

}  // namespace

int Difficulty::MostMoves(int levelNo) { return levelNo <= LastShortLevel ? 32 : 40; }

float Difficulty::ExperienceAt(int levelNo) {
    return std::clamp(float(levelNo - LastGentleLevel) / (LastLearningLevel - LastGentleLevel), 0.f, 1.f);
}

Difficulty::Mark Difficulty::PlannedMark(int levelNo) {
    if (levelNo < Period) return Normal;
    const int place = levelNo % Period;
    if (place == Period / 2) return SuperHard;
    return place == 0 || place == SecondHardPlaces[size_t(levelNo / Period) % std::size(SecondHardPlaces)] ? Hard
                                                                                                           : Normal;
}

Difficulty::Band Difficulty::BandOf(int levelNo, int mark) {
    if (mark == Hard) return Between({0.475, 0.625, 0.55}, {0.25, 0.40, 0.325}, levelNo);
    if (mark == SuperHard) return Between({0.40, 0.50, 0.45}, {0.10, 0.20, 0.15}, levelNo);
    if (levelNo <= LastGentleLevel ||
        ItemIntroductionLevels::GetAvailableTutorialItemType(levelNo) != ItemIntroductionLevels::TutorialIsNotAvailable)
        return {0.90, 1, 0.97};

    int first = levelNo, last = levelNo;
    while (first - 1 > LastGentleLevel && PlannedMark(first - 1) == Normal) --first;
    while (PlannedMark(last + 1) == Normal) ++last;
    const double wave = WaveStart + (WaveEnd - WaveStart) * (levelNo - first) / std::max(1, last - first);
    return Between({0.65, 1, 0.90}, {0.45, 0.90, wave}, levelNo);
}
