#include "tutorials/dialogs/ItemIntroductionTutorialDialog.h"

#include "app/dialog/ModalBackdropService.h"
#include "app/ui/text/TeleTypeTextAnimation.h"
#include "board/loading/ItemBuilder.h"
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"

REGISTER_COMPONENT(ItemIntroductionTutorialDialog);

static void Play(AudioTag tag) { AudioService::Instance().Play(tag, AudioPlayMode::Frame); }

void ItemIntroductionTutorialDialog::Describe(Description<ItemIntroductionTutorialDialog>& d) {
    d.Base<TutorialDialog>();
    FIELDS(TutorialText, UnlockedText, ItemContainer, DialogContainer, ParticleContainer, GlowParticle,
           TeleTypeTextAnimations);
}

void ItemIntroductionTutorialDialog::SetItemVisual(const Data::Level::ItemData& itemData, const Visual& visual) {
    if (SceneObject* const item = ItemBuilder::Instance().CreateDummyItemForTutorial(itemData)) {
        item->SetParent(ItemContainer.Get(), Keep::Local);
        item->SetLocalPosition(visual.itemOffset);
        item->SetLocalScale(visual.itemScale);
    }
    ParticleContainer->SetLocalScale(visual.particleScale);
    GlowParticle->SetStartAlpha(visual.particleAlpha);
}

void ItemIntroductionTutorialDialog::PlayShowAnimation() {
    SetInteractionsActive(false);
    ShowAnimation.Kill(KillMode::Complete);
    const float itemScale = ItemContainer->LocalScale().x, panelScale = RelativeContainer->LocalScale().x;
    ItemContainer->SetLocalScale(0);
    UnlockedText->SetAlpha(0);
    DialogContainer->SetActive(false);
    Play(AudioTag::Gameplay_Tutorial_Unlock);

    ShowAnimation = Sequence(this);
    ShowAnimation.Append(ScaleTo(ItemContainer, itemScale + 0.12f, 0.21f).SetEase(Ease::Linear));
    ShowAnimation.Append(ScaleTo(ItemContainer, itemScale - 0.06f, 0.1f).SetEase(Ease::OutQuad));
    ShowAnimation.Append(ScaleTo(ItemContainer, itemScale, 0.07f).SetEase(Ease::OutQuad));
    ShowAnimation.AppendCallback([this] {
        Play(AudioTag::Gameplay_Tutorial_Tada);
        for (const Ref<TeleTypeTextAnimation>& title : TeleTypeTextAnimations)
            StartRoutine(title->Animate(), {.whileInactive = true});  // another dialog may have opened meanwhile
    });
    ShowAnimation.AppendInterval(0.35f).Append(FadeTo(UnlockedText, 1, 0.45f)).AppendInterval(0.2f);
    ShowAnimation.AppendCallback([this] {
        DialogContainer->SetActive(true);
        Play(AudioTag::Gameplay_Tutorial_Panel);
    });
    for (const auto [difference, duration] : {std::pair{0.02f, 0.12f}, {-0.01f, 0.09f}, {0.0f, 0.06f}})
        ShowAnimation.Append(ScaleTo(DialogContainer, panelScale + difference, duration).SetEase(Ease::OutQuad));
    ShowAnimation.OnComplete([this] {
        ModalBackdropService::Instance().AssignOnClickAction(_modalBackdropAssignAction);
        OnShowAnimationCompleted();
    });
}
