#include "home/parties/list/PlayablePartyEntry.h"

#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "app/ui/Sorting.h"
#include "app/ui/touch/ActionButton.h"
#include "device/ShopService.h"
#include "engine/assets/Template.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "home/parties/list/NewPartyCard.h"
#include "home/parties/list/PartyDialog.h"
#include "home/parties/list/PartyLooks.h"
#include "level/ui/PanelSorting.h"
#include "parties/coin/CoinPartyService.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "parties/puzzle/PuzzleService.h"
#include "parties/reflex/ReflexPartyService.h"

REGISTER_COMPONENT(PuzzleEntry);
REGISTER_COMPONENT(ReflexPartyEntry);
REGISTER_COMPONENT(CoinPartyEntry);
REGISTER_COMPONENT(LabyrinthEntry);

void PlayablePartyEntry::Describe(Description<PlayablePartyEntry>& d) {
    d.Base<PartyEntry>();
    FIELDS(NewPartyCard, PlayButton, PlayText, RemainingTimeContainer);
}

void PlayablePartyEntry::Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog) {
    PartyEntry::Initialize(std::move(party), dialog);
    const PartyLooks& looks = PartyLooks::Of(Party->Type);
    PlayText->SetText(PartyTypeExtension::ToPartyName(Party->Type));
    RemainingTimeText->SetText(Party->GetRemainingTime());
    AssignInfoButton(Party->Type, looks.infoAction);
    PlayButton->AssignAction(looks.playAction, [this] {
        if (!SceneManager::Instance().SceneChangeInProgress()) Play();  // a second tap must not count a second try
    });
    NewPartyCard->Initialize(Party, dialog);
}

void PlayablePartyEntry::UpdateRemainingTimeText() {
    if (Party->IsPartyActive() || (_tutorialModeEnabled && Party->Type != PartyType::Labyrinth))
        RemainingTimeText->SetText(Party->GetRemainingTime());
    else
        _dialog->RemoveEndedEntry(*this);
}

void PlayablePartyEntry::EnableTutorialMode(bool enable, std::function<void()> onClick) {
    _tutorialModeEnabled = enable;
    _tutorialCallback = std::move(onClick);
    PanelSorting::SetLayer(*PlayButton->Object(),
                           enable ? SortingLayerUtils::TutorialLayerId : SortingLayerUtils::DialogLayerId,
                           Inactive::Include);
}

Vec3 PlayablePartyEntry::PlayButtonPosition() const { return PlayButton->Object()->Position(); }

void PlayablePartyEntry::OpenLevel() {
    SceneManager::Instance().OpenGameplayScene();
    if (const auto callback = _tutorialCallback; _tutorialModeEnabled && callback) callback();
}

void PuzzleEntry::Play() {
    if (PuzzleService::Instance().PlayPuzzleParty(std::static_pointer_cast<PuzzleParty>(Party))) OpenLevel();
}

void ReflexPartyEntry::Play() {
    if (ReflexPartyService::Instance().PlayReflexParty(std::static_pointer_cast<ReflexParty>(Party))) OpenLevel();
}

// ---- coin party ----

void CoinPartyEntry::Describe(Description<CoinPartyEntry>& d) {
    d.Base<PlayablePartyEntry>();
    FIELD(PlayCostText);
}

void CoinPartyEntry::Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog) {
    PlayablePartyEntry::Initialize(std::move(party), dialog);
    _entryCost = static_cast<const CoinParty&>(*Party).GetCurrentEntryCost();
    PlayCostText->SetText(_entryCost == 0 ? "Free" : std::to_string(_entryCost));
}

/// Refunds the try if its level doesn't open.
static void StartPaidTry(const std::shared_ptr<CoinParty>& party, const std::function<void()>& openLevel) {
    CoinPartyService& service = CoinPartyService::Instance();
    try {
        if (service.PlayCoinParty(party)) return openLevel();
    } catch (const std::exception& failure) {
        LogManager::LogError(LogTag::Party, std::string("The coin party's level failed to open: ") + failure.what());
    }
    service.RefundEntryCost();
}

void CoinPartyEntry::Play() {
    const auto party = std::static_pointer_cast<CoinParty>(Party);
    CoinPartyService& service = CoinPartyService::Instance();
    service.SetCoinPartyEntryCost(_entryCost);
    if (service.TryBuyCoinParty()) return StartPaidTry(party, [this] { OpenLevel(); });

    LogManager::LogInfo(LogTag::Party, "There are not enough coins to play coin party.");
    // The shop charges the try itself, so the try starts even if this row has expired by then.
    ShopService::Instance().TriggerShopDialog(ShopTrigger::CoinParty, [party, dialog = _dialog](bool isPaid) {
        if (!isPaid) return;
        if (dialog) dialog->Close({.animate = false});
        StartPaidTry(party, [] { SceneManager::Instance().OpenGameplayScene(); });
    });
}

// ---- labyrinth ----

void LabyrinthEntry::Describe(Description<LabyrinthEntry>& d) {
    d.Base<PlayablePartyEntry>();
    FIELDS(CoinGameObject, CompletedGameObject, SelectedState, ProgressBackgroundSpriteRenderer,
           ProgressSpriteRenderer);
}

void LabyrinthEntry::Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog) {
    PlayablePartyEntry::Initialize(std::move(party), dialog);
    UpdateProgress();
}

void LabyrinthEntry::UpdateProgress() {
    const auto& labyrinth = static_cast<const LabyrinthParty&>(*Party);
    const int done = std::min(labyrinth.GetLastLabyrinthStep(), labyrinth.StepCount());
    const float length = float(labyrinth.StepCount() - 1) * ProgressWidth, left = -length / 2;
    const float progress = done >= 1 ? float(done) * ProgressWidth - 1 : 0;
    ProgressBackgroundSpriteRenderer->SetSize({length, 0.21f});
    ProgressSpriteRenderer->SetSize({progress, 0.16f});
    ProgressSpriteRenderer->Object()->SetLocalX(left + progress / 2);
    for (int step = 0; step < labyrinth.StepCount(); ++step) {
        SceneObject& original = *(step < done ? CompletedGameObject : CoinGameObject);
        ClonePicture(&original, original.Parent(), true)->SetLocalX(left + float(step) * ProgressWidth);
    }
    SelectedState->SetActive(done < 1);
    SelectedState->SetLocalX(left);
}

void LabyrinthEntry::Play() {
    if (LabyrinthPartyService::Instance().PlayLabyrinthParty(std::static_pointer_cast<LabyrinthParty>(Party)))
        OpenLevel();
}
