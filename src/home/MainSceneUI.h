#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "home/Pages.h"

/// Root of the home scene's interface, "UI/MainSceneUI". Looked up; none while the home scene is closed.
class MainSceneUI final : public Component, public MainSceneScoped<MainSceneUI> {
public:
    static void Describe(Description<MainSceneUI>& d);

    Ref<::Pages> Pages;

    void Initialize() { NOT_BUILT_YET("the home scene's panels and pages"); }
    void OnCreate() override { RegisterSelf(); }
};
