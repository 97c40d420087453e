#pragma once

#include "app/dialog/DialogBase.h"

class InfoIndicator;
class SpriteRenderer;
class Text;

/// The player's switches and the way to customer support. A switch is off while its disabled sprite shows.
class SettingsDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/MainScene/Dialog/SettingsDialog";
    static constexpr const char* TemplatePathWithHaptic = "UI/MainScene/Dialog/SettingsDialogWithHaptic";
    static void Describe(Description<SettingsDialog>& d);

    Ref<ActionButton> SfxButton, MusicButton, VibrationButton, NotificationButton, TeamChatButton;
    Ref<SpriteRenderer> SfxButtonDisabledSprite, MusicButtonDisabledSprite, VibrationButtonDisabledSprite,
        NotificationButtonDisabledSprite, TeamChatButtonDisabledSprite;
    Ref<SceneObject> VibrationToggle;
    Ref<ActionButton> SupportButton;
    Ref<InfoIndicator> SupportInfoIndicator;
    /// Version and user id, which support asks for. A triple tap on the info button shows and hides it.
    Ref<Text> SupportText;
    Ref<ActionButton> InfoButton;

    void Initialize();
    void EnableSupportNotificationIndicator(bool state);

private:
    void InitializeToggles();
    void OnInfoButtonPressed();

    double _lastTapTime = 0;
    int _infoBarTapCount = 0;
};
