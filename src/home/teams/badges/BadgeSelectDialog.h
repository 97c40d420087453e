#pragma once

#include "app/dialog/DialogBase.h"

class DefaultScrollContent;
class TeamBadgeView;
class VerticalScrollableArea;

/// Lets the founder of a team pick its badge.
class BadgeSelectDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/Pages/SocialPage/BadgeSelectDialog";
    static void Describe(Description<BadgeSelectDialog>& d);

    Ref<DefaultScrollContent> ScrollContent;
    Ref<VerticalScrollableArea> ScrollableArea;
    Ref<SpriteMask> ViewMask;

    void Initialize(const std::function<void(int badgeId)>& onBadgeSelected);
    void SetSortingOrder(int dialogOrder) override;
    UserFlowState FlowState() const override { return UserFlowState::BadgeSelectDialog; }
};

class BadgeSelectRowView final : public Component {
public:
    static void Describe(Description<BadgeSelectRowView>& d);

    Ref<LayoutRect> RectTransform;
    std::vector<Ref<ActionButton>> BadgeButtons;
    std::vector<Ref<TeamBadgeView>> BadgeViews;  // one for each button

    /// Slots without an id are hidden.
    void Initialize(const std::vector<int>& badgeIds, const std::function<void(int badgeId)>& onBadgeClick);
};
