#pragma once

#include "app/scopes/ServiceScope.h"

class Pages;
class Panels;

/// Root of the home scene's interface. Looked up; none while the home scene is closed.
class MainSceneUI final : public Component, public MainSceneScoped<MainSceneUI> {
public:
    static void Describe(Description<MainSceneUI>& d);

    Ref<::Panels> Panels;
    Ref<::Pages> Pages;

    void Initialize();
    /// The one way to turn to another page. Beyond the ends the last one stays.
    void ChangePage(int pageIndex, bool animated);

    void OnCreate() override { RegisterSelf(); }
    void OnDestroy() override;
};
