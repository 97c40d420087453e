#include "home/profile/SetNicknameDialog.h"

#include "analytics/events/ProfileEvents.h"
#include "app/camera/CameraService.h"
#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "engine/input/InputField.h"
#include "home/FloatingMessage.h"
#include "home/profile/TypedName.h"
#include "home/teams/BadWordFilterService.h"

REGISTER_COMPONENT(SetNicknameDialog);

static const Vec3 MessagePosition{0, -5.2f, 0};

void SetNicknameDialog::Describe(Description<SetNicknameDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(ContinueButton, InputField);
}

void SetNicknameDialog::Initialize(const std::string& triggerReason, std::function<void()> onContinue) {
    _triggerReason = triggerReason;
    _onContinue = std::move(onContinue);
    ContinueButton->AssignAction([this] { OnContinueButtonClick(); });
    Listen(InputField->OnChanged, [this](const std::string&) { OnUpdateNickname(); });
    InputField->Activate();

    // Raised on tall screens, to stay clear of the on-screen keyboard.
    const AspectRatio ratio = CameraService::Instance().Ratio;
    RelativeContainer->SetLocalY(ratio == AspectRatio::Ratio9x21   ? 0.75f
                                 : ratio == AspectRatio::Ratio9x16 ? 0.625f
                                                                   : 0);
}

void SetNicknameDialog::OnUpdateNickname() {
    InputField->SetText(
        TypedName::Clean(InputField->GetText(), "nickname", TypedName::MessagePositionFor(*InputField)));
}

void SetNicknameDialog::OnContinueButtonClick() {
    const std::string nickname = InputField->GetText();
    if (TypedName::IsTooShort(nickname))
        return ShowFloatingMessage("Nickname should be at least 3 characters!", MessagePosition);
    if (!BadWordFilterService::Instance().IsWordValid(nickname))
        return ShowFloatingMessage(TypedName::InvalidMessage, MessagePosition);

    UserService::Instance().ChangeNickname(nickname);
    if (_onContinue) _onContinue();
    Close();
    TessarAnalytics::SendNicknameCreatedData(nickname, _triggerReason);
}
