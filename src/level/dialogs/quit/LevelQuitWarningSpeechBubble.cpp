/*
 * Fills the bubble with icons of live events, or with a progress bar in their place. Each icon
 * goes through TryAdd, which records it in `_activeViews` as long as there is room.
 * RepositionContainers then spreads the recorded icons around the centre, so it has to run last.
 * The progress bar stays outside that list.
 */
#include "level/dialogs/quit/LevelQuitWarningSpeechBubble.h"

#include "engine/text/Text.h"
#include "engine/util/Format.h"
#include "event_ui/marathon/MarathonEgoProgressBar.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/lightning_duel/LightningDuelProgressService.h"
#include "events/marathon/MarathonEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"

REGISTER_COMPONENT(LevelQuitWarningSpeechBubble);

static constexpr float IconOffset = 1.4f, TripleIconOffset = 1.25f;
static constexpr float ThirdDirectorsFavorScaleInBigText = 0.85f, ThirdDirectorsFavorScaleInEgoAndSmallText = 0.9f;

void LevelQuitWarningSpeechBubble::Describe(Description<LevelQuitWarningSpeechBubble>& d) {
    FIELDS(WarningText, DirectorsFavorContainer, DirectorsFavorRewardVisuals, DuckRaceContainer, MarathonProgressBar,
           MarathonContainer, MarathonCollectAmount, TrophyTournamentContainer, TrophyTournamentFiveRewardBadge,
           TrophyTournamentThreeRewardBadge, LightningDuelContainer, LightningDuelProgressAmount);
}

void LevelQuitWarningSpeechBubble::SetWarningInfoText(const std::string& text) { WarningText->SetText(text); }

bool LevelQuitWarningSpeechBubble::TryAdd(SceneObject* view) {
    // A full bubble leaves the view as it is and tells the caller, which can then skip that icon's
    // badge or number.
    if (_activeViews.size() >= MaxCapacity) return false;
    view->SetActive(true);
    _activeViews.push_back(view);
    return true;
}

void LevelQuitWarningSpeechBubble::ShowDirectorsFavorIcon(bool isBigText, bool isWarningLocationEgo) {
    TryAdd(DirectorsFavorContainer.Get());  // always the first
    const size_t state = size_t(DirectorsFavorEventService::Instance().CachedStateBeforeLevelStart());
    // Only the third reward is resized, so the list needs at least three entries whenever either
    // flag is set. Big text wins if both are.
    if (isBigText)
        DirectorsFavorRewardVisuals[2]->SetLocalScale(ThirdDirectorsFavorScaleInBigText);
    else if (isWarningLocationEgo)
        DirectorsFavorRewardVisuals[2]->SetLocalScale(ThirdDirectorsFavorScaleInEgoAndSmallText);
    for (size_t i = 0; i < DirectorsFavorRewardVisuals.size(); ++i)
        DirectorsFavorRewardVisuals[i]->SetActive(i == state);
}

void LevelQuitWarningSpeechBubble::ShowTrophyIcon() {
    const int tryCount = TrophyTournamentEventService::Instance().TryCount();
    if (!TryAdd(TrophyTournamentContainer.Get())) return;
    // A count of 1 shows the first badge, 2 shows the second, and any other count shows neither.
    TrophyTournamentFiveRewardBadge->SetActive(tryCount == 1);
    TrophyTournamentThreeRewardBadge->SetActive(tryCount == 2);
}

void LevelQuitWarningSpeechBubble::ShowDuckRaceIcon() { TryAdd(DuckRaceContainer.Get()); }

void LevelQuitWarningSpeechBubble::ShowMarathonIcon() {
    if (TryAdd(MarathonContainer.Get()))
        MarathonCollectAmount->SetText(Format("+{0}", MarathonEventService::Instance().LevelScore()));
}

void LevelQuitWarningSpeechBubble::ShowLightningDuelIcon() {
    if (TryAdd(LightningDuelContainer.Get()))
        LightningDuelProgressAmount->SetText(Format("+{0}", LightningDuelProgressService::Instance().Progress));
}

void LevelQuitWarningSpeechBubble::ShowMarathonProgressBar() {
    // The sentence that goes with the bar ends in a colon, so here the text comes first.
    SceneObject &bar = *MarathonProgressBar->Object(), &text = *WarningText->Object();
    // Kept because the next line overwrites it. The two trade places, so a second call would undo
    // the swap.
    const Vec3 upper = bar.LocalPosition();
    bar.SetLocalPosition(text.LocalPosition());
    text.SetLocalPosition(upper);
    bar.SetActive(true);
    MarathonProgressBar->Init();
}

void LevelQuitWarningSpeechBubble::RepositionContainers() {
    const float distance = _activeViews.size() == MaxCapacity ? TripleIconOffset : IconOffset;
    // Centres the row on zero: two icons give -0.5 and stand at -0.7 and 0.7, three give -1 and
    // stand at -1.25, 0 and 1.25. The size is cast first because an unsigned subtraction would
    // wrap.
    const float first = (1 - float(_activeViews.size())) / 2;
    for (size_t i = 0; i < _activeViews.size(); ++i)
        _activeViews[i]->SetLocalPosition(Vec3(distance * (first + float(i)), 0, 0));
}

Tween LevelQuitWarningSpeechBubble::GetAppearTweener() {
    // Takes effect at once, not when the tween starts, so the bubble stays hidden while a sequence
    // delays it.
    Object()->SetLocalScale(0);
    return ScaleTo(Object(), 1, 0.3f).SetEase(Ease::OutBack);
}
