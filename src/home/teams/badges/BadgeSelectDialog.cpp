#include "home/teams/badges/BadgeSelectDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/scroll/MaskedList.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "app/ui/touch/ActionButton.h"
#include "home/teams/badges/TeamBadgeView.h"

REGISTER_COMPONENT(BadgeSelectDialog);
REGISTER_COMPONENT(BadgeSelectRowView);

static constexpr int BadgesPerRow = 4;

void BadgeSelectDialog::Describe(Description<BadgeSelectDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(ScrollContent, ScrollableArea, ViewMask);
}

void BadgeSelectDialog::Initialize(const std::function<void(int)>& onBadgeSelected) {
    const auto onBadgeClick = [this, onBadgeSelected](int badgeId) {
        onBadgeSelected(badgeId);
        UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TeamBadgeSelect;
        Close();
    };
    const int count = ResourcesService::Instance().GetTeamBadgeSpriteCount();
    for (int first = 0; first < count; first += BadgesPerRow) {
        std::vector<int> ids;
        for (int id = first; id < std::min(first + BadgesPerRow, count); ++id) ids.push_back(id);
        auto& row =
            CreateFromTemplate<BadgeSelectRowView>("UI/Pages/SocialPage/BadgeSelectRowView", ScrollContent->Object());
        row.Initialize(ids, onBadgeClick);
        MaskedList::ClipButtons(*row.Object(), *ScrollableArea);
        ScrollContent->AddChild(row.RectTransform.Get(), true);
    }
}

void BadgeSelectDialog::SetSortingOrder(int dialogOrder) {
    MaskedList::ShiftOrders(*ScrollableArea, *ViewMask, GetSortingOrderDiff(dialogOrder - DialogSortingOrder));
    DialogBase::SetSortingOrder(dialogOrder);
}

void BadgeSelectRowView::Describe(Description<BadgeSelectRowView>& d) {
    FIELDS(RectTransform, BadgeButtons, BadgeViews);
}

void BadgeSelectRowView::Initialize(const std::vector<int>& badgeIds, const std::function<void(int)>& onBadgeClick) {
    for (size_t i = 0; i < BadgeButtons.size(); ++i) {
        BadgeViews[i]->Object()->SetActive(i < badgeIds.size());
        if (i >= badgeIds.size()) continue;
        BadgeViews[i]->SetBadge(badgeIds[i]);
        BadgeButtons[i]->AssignAction([onBadgeClick, id = badgeIds[i]] { onBadgeClick(id); });
    }
}
