#pragma once

#include "app/dialog/DialogBase.h"

class AvatarSelectRowView;
class DefaultScrollContent;

/// Lets the player choose an avatar. Opened by `UserService::CheckAvatar`; it can't be dismissed.
class AvatarSelectDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/AvatarSelectDialog";
    static void Describe(Description<AvatarSelectDialog>& d);

    Ref<ActionButton> ContinueButton;
    Ref<DefaultScrollContent> ScrollContent;
    Ref<SpriteMask> ViewMask;

    void Initialize(const std::string& triggerReason, std::function<void()> onContinue);
    void SetSortingOrder(int dialogOrder) override;

private:
    void OnAvatarSelect(int avatarId);
    void OnContinueButtonClick();

    std::vector<Ref<AvatarSelectRowView>> _allRowViews;
    int _selectedAvatarId = 0;  // 0 until one is chosen
    std::string _triggerReason;
    std::function<void()> _onContinue;
};
