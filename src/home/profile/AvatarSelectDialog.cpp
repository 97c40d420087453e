#include "home/profile/AvatarSelectDialog.h"

#include "analytics/events/ProfileEvents.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/scroll/MaskedList.h"
#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "home/FloatingMessage.h"
#include "home/profile/AvatarView.h"

REGISTER_COMPONENT(AvatarSelectDialog);

static constexpr int AvatarsPerRow = 3;

void AvatarSelectDialog::Describe(Description<AvatarSelectDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(ContinueButton, ScrollContent, ViewMask);
}

void AvatarSelectDialog::Initialize(const std::string& triggerReason, std::function<void()> onContinue) {
    _triggerReason = triggerReason;
    _onContinue = std::move(onContinue);
    ContinueButton->AssignAction(UserFlowAction::AvatarContinueButton, [this] { OnContinueButtonClick(); });

    const int count = ResourcesService::Instance().GetAvatarSpriteCount();
    for (int first = 0; first < count - 1; first += AvatarsPerRow) {  // no row for a single last avatar
        std::vector<int> indexes;
        for (int index = first; index < std::min(first + AvatarsPerRow, count); ++index) indexes.push_back(index);
        auto& row = CreateFromTemplate<AvatarSelectRowView>("UI/AvatarSelectRowView", ScrollContent->Object());
        row.Initialize(indexes, [this](int avatarId) { OnAvatarSelect(avatarId); });
        MaskedList::ClipButtons(*row.Object(), *ScrollContent->GetScrollableArea());
        ScrollContent->AddChild(row.RectTransform.Get(), true);
        _allRowViews.push_back(&row);
    }
}

void AvatarSelectDialog::SetSortingOrder(int dialogOrder) {
    MaskedList::ShiftOrders(*ScrollContent->GetScrollableArea(), *ViewMask,
                            GetSortingOrderDiff(dialogOrder - DialogSortingOrder));
    DialogBase::SetSortingOrder(dialogOrder);
}

void AvatarSelectDialog::OnAvatarSelect(int avatarId) {
    for (const Ref<AvatarSelectRowView>& row : _allRowViews) row->ResetAvatarIndicators();
    _selectedAvatarId = avatarId;
}

void AvatarSelectDialog::OnContinueButtonClick() {
    if (_selectedAvatarId < 1) return ShowFloatingMessage("Choose an avatar!", {0, -4, 0});
    UserService::Instance().ChangeAvatar(int16_t(_selectedAvatarId));
    TessarAnalytics::SendAvatarSelectedData(_selectedAvatarId, _triggerReason);
    Close();
    if (_onContinue) _onContinue();
}
