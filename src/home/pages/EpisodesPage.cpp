/*
 * Derives the width of one episode's screen from the camera's height: 13 units of height give a
 * width of 6.
 */
#include "home/pages/EpisodesPage.h"

#include "app/camera/CameraService.h"

REGISTER_COMPONENT(EpisodesPage);

void EpisodesPage::Describe(Description<EpisodesPage>& d) { d.Base<MainScenePage>(); }

void EpisodesPage::Initialize(int index) {
    MainScenePage::Initialize(index);
    PageWidth = CameraService::Instance().ScreenHeight * EpisodeScreenAspectRatio;
}
