#pragma once

#include "app/camera/CameraService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"
#include "home/MainSceneInputManager.h"

/// An empty home scene that takes input, on a screen 9.5 units wide.
class OpenScene : public testing::Test {
protected:
    struct EmptyScene final : IScene {
        Routine Initialize(std::function<void()>) override { co_return; }
        bool IsInitialized() const override { return true; }
        void OnFocusIn() override {}
        InputManager* GetInputManager() override { return &input; }
        void SetUserFlowState() override { ++flowStatesSet; }
        void Destroy() override {}
        MainSceneInputManager input;
        int flowStatesSet = 0;
    };

    explicit OpenScene(bool graphics = false) : engine({.graphics = graphics}) {
        ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
        CreateObject("Camera")->AddComponent<Camera>();
        auto* const scenes = CreateObject("Scenes")->AddComponent<SceneManager>();
        scenes->SetEnabled(false);  // nothing starts by itself
        ScopeManager::ApplicationScope()->RegisterService(scenes);
        CameraService::Instance().SetCameraSize(8.444f);
        scene = std::make_shared<EmptyScene>();
        scenes->ActiveScene = scene;
    }
    ~OpenScene() override {
        SceneManager::Instance().ActiveScene = nullptr;
        scene->input.Destroy();
    }

    /// A square button that counts its presses.
    ActionButton* MakeButton(Vec2 place, int order = 0, float size = 1) {
        SceneObject* const object = CreateObject("Button");
        object->SetActive(false);
        object->SetLocalPosition(place);
        auto* const sprite = object->AddComponent<SpriteRenderer>();
        sprite->SetLayer("UI");
        sprite->SetOrder(order);
        object->AddComponent<BoxCollider>()->SetSize({size, size});
        auto* const button = object->AddComponent<ActionButton>();
        button->BackgroundSprite = sprite;
        button->AssignAction([this] { ++presses; });
        object->SetActive(true);
        return button;
    }
    int Presses() { return std::exchange(presses, 0); }
    void Drag(std::initializer_list<Vec2> way) {
        engine.Touch(*way.begin(), TouchPhase::Began);
        engine.Step();
        for (const Vec2* at = way.begin() + 1; at != way.end(); ++at) {
            engine.Touch(*at, TouchPhase::Moved);
            engine.Step();
        }
        engine.Touch(*(way.end() - 1), TouchPhase::Ended);
        engine.Step();
    }

    TestEngine engine;
    std::shared_ptr<EmptyScene> scene;
    int presses = 0;
};
