#pragma once

#include "home/parties/list/PartyEntry.h"

class NewPartyCard;
class SpriteRenderer;

/// The row of a running party, with its play button.
class PlayablePartyEntry : public PartyEntry {
public:
    static void Describe(Description<PlayablePartyEntry>& d);

    Ref<::NewPartyCard> NewPartyCard;
    Ref<ActionButton> PlayButton;
    Ref<Text> PlayText;
    Ref<SceneObject> RemainingTimeContainer;

    void Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog) override;
    PartyEntryState State() const final { return PartyEntryState::Active; }
    int TargetTime() const final { return Party->FinishTime; }
    void UpdateRemainingTimeText() final;

    /// Lifts the play button above a tutorial's dimmed screen. `onClick` runs after it has started the party.
    void EnableTutorialMode(bool enable, std::function<void()> onClick = {});
    void ShowRemainingTime(bool show) { RemainingTimeContainer->SetActive(show); }
    Vec3 PlayButtonPosition() const;

protected:
    float UnscaledHeight() const final { return 5.3f; }
    /// Selects the party's level and, if that succeeds, calls `OpenLevel`.
    virtual void Play() = 0;
    void OpenLevel();

private:
    bool _tutorialModeEnabled = false;
    std::function<void()> _tutorialCallback;
};

class PuzzleEntry final : public PlayablePartyEntry {
public:
    static void Describe(Description<PuzzleEntry>& d) { d.Base<PlayablePartyEntry>(); }

private:
    void Play() override;
};

class ReflexPartyEntry final : public PlayablePartyEntry {
public:
    static void Describe(Description<ReflexPartyEntry>& d) { d.Base<PlayablePartyEntry>(); }

private:
    void Play() override;
};

/// Shows and charges the cost of the next try. A player who lacks the coins is sent to the shop first.
class CoinPartyEntry final : public PlayablePartyEntry {
public:
    static void Describe(Description<CoinPartyEntry>& d);

    Ref<Text> PlayCostText;

    void Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog) override;

private:
    void Play() override;

    int _entryCost = 0;
};

/// Also shows which steps have paid their reward.
class LabyrinthEntry final : public PlayablePartyEntry {
public:
    static constexpr float ProgressWidth = 1.05f;  // between two marks
    static void Describe(Description<LabyrinthEntry>& d);

    Ref<SceneObject> CoinGameObject, CompletedGameObject;  // inactive; copied for each step
    Ref<SceneObject> SelectedState;
    Ref<SpriteRenderer> ProgressBackgroundSpriteRenderer, ProgressSpriteRenderer;

    void Initialize(std::shared_ptr<PartyBase> party, PartyDialog& dialog) override;

private:
    void Play() override;
    void UpdateProgress();
};
