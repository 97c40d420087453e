#pragma once

#include "tutorials/home/HomeTutorial.h"

class DefaultTutorialDialog;
class PartyDialog;
class PlayablePartyEntry;

/// Points at the party button. Its tap opens the party list, which starts the `PartyDialogTutorial`.
class PartyButtonTutorial final : public HomeTutorial {
public:
    explicit PartyButtonTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Party Button Tutorial"; }

private:
    void HighlightArea() override;
    void OnEnd() override;

    const Ref<DefaultTutorialDialog> _defaultTutorialDialog;
};

/// Points at the play button of the first running party in the open list.
class PartyDialogTutorial final : public HomeTutorial {
public:
    explicit PartyDialogTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Party Dialog Tutorial"; }
    void Show() override { ShowWith({.overlay = true}); }

private:
    void HighlightArea() override;
    Routine Play();
    Routine Introduce();
    void Skip(const std::string& reason);
    void OnEnd() override;

    const Ref<DefaultTutorialDialog> _defaultTutorialDialog;
    Ref<PartyDialog> _partyDialog;
    Ref<PlayablePartyEntry> _entry;
};
