#pragma once

#include "app/scopes/ServiceScope.h"
#include "home/Pages.h"

class SpriteRenderer;

/// Root of the home scene's interface, "UI/MainSceneUI". Looked up; none while the home scene is closed.
class MainSceneUI final : public Component, public MainSceneScoped<MainSceneUI> {
public:
    static void Describe(Description<MainSceneUI>& d);

    Ref<::Pages> Pages;
    Ref<SpriteRenderer> Backdrop;

    void Initialize();
    void OnCreate() override { RegisterSelf(); }
};
