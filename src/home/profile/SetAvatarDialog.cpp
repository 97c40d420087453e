#include "home/profile/SetAvatarDialog.h"

#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"

REGISTER_COMPONENT(SetAvatarDialog);

void SetAvatarDialog::Describe(Description<SetAvatarDialog>& d) {
    d.Base<DialogBase>();
    FIELD(AvatarButtons);
}

void SetAvatarDialog::Initialize(const std::string&, std::function<void()> onSelect) {
    _onSelect = std::move(onSelect);
    for (size_t i = 0; i < AvatarButtons.size(); ++i)
        AvatarButtons[i]->AssignAction([this, i] { SelectAvatar(int(i) + 1); });
}

void SetAvatarDialog::SelectAvatar(int avatarId) {
    UserService::Instance().ChangeAvatar(int16_t(avatarId));
    if (_onSelect) _onSelect();
    Close();
}
