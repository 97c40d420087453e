#pragma once

class ActionButton;

/// The chat's button that asks the team for lives, and counts down until the server allows that again.
class AskLivesButtonController final : public Component {
public:
    static void Describe(Description<AskLivesButtonController>& d);

    Ref<ActionButton> EnabledButton, WaitingButton;
    Ref<Text> AskLivesRemainingTimeText;

    /// The callback gets the chat action of the new request.
    void Initialize(std::function<void(const std::string& json)> onLifeRequestSentSuccessfully);
    void SetNextLifeRequestedTime(int64_t unixMilliseconds);
    void Show(bool show) { Object()->SetActive(show); }
    /// Stops the countdown, which would otherwise change the badge of a player who has left the team.
    void Stop() { _secondPassed.End(); }

private:
    void AskLives();
    void UpdateCountdown();
    void ShowMessage(const std::string& message) const;

    std::function<void(const std::string&)> _onLifeRequestSentSuccessfully;
    int64_t _nextLifeRequestTimeInSeconds = 0;
    int _serverTimeCount = 0;  // how often the server has told it
    Subscription _secondPassed;
};
