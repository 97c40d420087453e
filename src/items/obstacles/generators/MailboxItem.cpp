#include "items/obstacles/generators/MailboxItem.h"

#include "board/goals/LevelGoalService.h"
#include "board/obstacles/MailboxItemControllerService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(MailboxItem);

void MailboxItem::Describe(Description<MailboxItem>& d) {
    d.Base<ItemBase>();
    FIELD(_animator);
}

void MailboxItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    ItemBase::Initialize(itemData, resources);
    _isOpen = itemData.variation() == 1;
    PlayFlipAnimation(true);
    MailboxItemControllerService::Instance().Register(*this);
}

void MailboxItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    ItemBase::InitializeForTutorial(resources);
    _isOpen = true;
    PlayFlipAnimation(true);
}

void MailboxItem::PlayFlipAnimation(bool instant) { _animator->PlayAt(_isOpen ? "Open" : "Close", instant ? 1 : 0); }

void MailboxItem::FlipOpenState() {
    _isOpen = !_isOpen;
    PlayFlipAnimation(false);
    AudioService::Instance().Play(AudioTag::Item_Mailbox_Close);
}

bool MailboxItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    const ExecuteType type = executeBy.ExecuteType;
    const bool forcesItOpen =
        type == ExecuteType::Forced || type == ExecuteType::HammerBooster || type == ExecuteType::AnvilAndGloveBooster;
    return (_isOpen || forcesItOpen) && ItemBase::IsExecutionConditionsMet(executeBy);
}

void MailboxItem::Execute(const ExecuteBy& executeBy) {
    PlayHitEffect(AudioTag::Item_Mailbox_Explode, 0);
    ItemBase::Execute(executeBy);
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    MailboxItemControllerService::Instance().Deregister(*this);
}
