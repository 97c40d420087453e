#pragma once

#include "home/pages/InnerView.h"
#include "home/teams/chat/TeamChatConnection.h"

class ActionButton;
class InputField;
class LoadingAnimationContainer;
class TeamBadgeView;
class TeamChatList;
struct TeamChatMessageEntryData;

/// The social page of a player in a team: the team's heading, its chat, and the buttons below. It is connected for as
/// long as it is the page's view, also while another page is on screen.
class TeamChatView final : public InnerView {
public:
    /// The top bar makes its entrance once for each team in a run of the game.
    static inline bool TopBarAnimationAvailable = true;

    static void Describe(Description<TeamChatView>& d);

    Ref<TeamChatList> List;
    Ref<ActionButton> TeamInfoButton, ChatButton;
    Ref<ActionButton> TouchKeyboardHideButton;  // covers the screen while the keyboard is open
    Ref<InputField> InputLine;                  // shows what is being typed
    Ref<SceneObject> TopBarContainer, TopBarContent, BottomBarContainer, TitleContainer;
    Ref<SpriteRenderer> TopBarBackground, BottomBarBackground;  // hide the rows that scroll under them
    Ref<Text> TeamName, DescriptionText, OnlineMemberCount;
    Ref<TeamBadgeView> TeamBadge;
    Ref<LoadingAnimationContainer> LoadingAnimation;
    Ref<class AskLivesButtonController> AskLivesButtonController;
    Ref<Animator> TopBarAnimator;

    void Initialize() override;
    bool IsLoading() const { return _isLoading; }

    void OnDestroy() override { _connection.Stop(); }

private:
    struct ActionResolver;

    void UpdateBarTransforms();
    void ShowInternal(bool show) override;
    void ShowLoading(bool show);
    void OnReceiveTeamData();
    Routine PlayTopBarAppearAnimation();
    void UpdateOnlineMemberCountView();
    void ShowTeamInfo();

    void OnChatStatus(const TessarSocketService::ChatStatus& status);
    void ResolveChatActionNotification(const std::string& json, bool receivedNow);
    void LeaveTeam(int reason, const char* logLine);

    void ShowKeyboard();
    void OpenKeyboard(const std::string& text);
    void HideKeyboard();
    Routine ListenKeyboard();
    void SlideAboveKeyboard();
    /// Tells the player if it is not.
    static bool IsMessageValid(const std::string& message);
    void SendChatMessage(const std::string& message);

    TeamChatConnection _connection;
    RoutineHandle _keyboardListenTask;
    Tween _slideSequence;
    float _keyboardLift = 0;  // how far the chat is raised, in units
    int _teamMemberCount = 0, _onlineMemberCount = 0;
    bool _isLoading = true;
    std::string _waitingMessage;  // finished while the chat was reconnecting
    /// Sent messages by their rows, with the number of equal ones that the chat showed then.
    std::map<std::shared_ptr<TeamChatMessageEntryData>, size_t> _unansweredMessages;
};
