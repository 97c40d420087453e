#pragma once

#include "app/scopes/ServiceScope.h"

class MainSceneCurtain;
class Pages;
class Panels;

/// The root of the home scene's UI. It exists only while the home scene is open.
class MainSceneUI final : public Component, public MainSceneScoped<MainSceneUI> {
public:
    static void Describe(Description<MainSceneUI>& d);

    Ref<::Panels> Panels;
    Ref<::Pages> Pages;
    Ref<::MainSceneCurtain> MainSceneCurtain;

    void Initialize();
    /// The only way to change the page. An index beyond either end is clamped.
    void ChangePage(int pageIndex, bool animated);

    void OnCreate() override { RegisterSelf(); }
    void OnDestroy() override;
};
