/*
 * Puts the whole game on top of scripted phone classes. The constructor prepares their answers and
 * BeforeFirstFrame installs them, so a test can change an answer or read the recorded calls
 * through the same objects. A derived fixture that overrides BeforeFirstFrame has to call this one
 * as well.
 */
#pragma once

#include "device/ScriptedClass.h"
#include "device/native/AndroidNativeCallService.h"
#include "game/WholeGame.h"

/// The whole game on a scripted phone, whose player accepts the consent notice at once and was not yet asked about
/// notifications.
class OnAndroid : public WholeGame {
protected:
    using Service = AndroidNativeCallService;

    OnAndroid() {
        SetPermission(NotificationAuthorization::NotDetermined);
        tools->Answers["showConsentPopup"] = [](const BridgeArguments&) {
            Send("OnAcceptConsentPopup");
            return BridgeValue();
        };
        // Runs the passed object at once, inside the call, instead of handing it to another
        // thread.
        activity->Answers["runOnUiThread"] = [](const BridgeArguments& arguments) {
            return std::get<std::shared_ptr<BridgeObject>>(arguments.at(0))->Call("run");
        };
    }
    void BeforeFirstFrame() override {
        WholeGame::BeforeFirstFrame();
        Bridge::Install(Service::ToolsClass, tools);
        Bridge::Install(Service::ActivityClass, activity);
        Bridge::Install(Service::ReviewClass, review);
    }

    // Sends the game a message under the name of its native proxy, which is how the tests deliver
    // the player's answers to native popups.
    static void Send(const char* method, const std::string& text = "") {
        PostMessage(Service::ProxyName, method, text);
    }
    void SetPermission(NotificationAuthorization state) {
        tools->Returns("getNotificationPermissionStatus", int64_t(state));
    }

    // Initialised before the constructor's body runs, which already uses them.
    const std::shared_ptr<ScriptedClass> tools = std::make_shared<ScriptedClass>();
    const std::shared_ptr<ScriptedClass> activity = std::make_shared<ScriptedClass>();
    const std::shared_ptr<ScriptedClass> review = std::make_shared<ScriptedClass>();
};
