#include "home/MainSceneUI.h"

REGISTER_COMPONENT(MainSceneUI);

void MainSceneUI::Describe(Description<MainSceneUI>& d) { d.Field("Pages", &MainSceneUI::Pages); }
