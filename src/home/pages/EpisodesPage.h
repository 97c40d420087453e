#pragma once

#include "home/pages/MainScenePage.h"

/// The page of the film sets.
class EpisodesPage final : public MainScenePage {
public:
    static constexpr float EpisodeScreenAspectRatio = 6.0f / 13;
    static void Describe(Description<EpisodesPage>& d);

    float PageWidth = 0;  // of one episode's screen

    void Initialize(int index) override;
    float ToEpisodeCoordinateSystem(float value) const { return -(PageWidth * value); }
    /// Hidden while a film is shown.
    void ShowContent(bool show) { Container->SetActive(show); }
};
