#pragma once

#include "app/dialog/DialogBase.h"

/// A fixed grid of avatars, in which one tap chooses. The game itself opens `AvatarSelectDialog`.
class SetAvatarDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/SetAvatarDialog";
    static void Describe(Description<SetAvatarDialog>& d);

    std::vector<Ref<ActionButton>> AvatarButtons;  // in the order of the avatars' ids

    void Initialize(const std::string& triggerReason, std::function<void()> onSelect);

private:
    void SelectAvatar(int avatarId);

    std::function<void()> _onSelect;
};
