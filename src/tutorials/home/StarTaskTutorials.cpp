/*
 * Plays the scenes in which Orvo talks and the player is led to a task or to the next level. Each
 * `Play` is a routine put together from the same steps: `Say` fills the bubble, `WaitForContinue`
 * waits for its button, `ShowTaskButton` opens the task's button to touches and
 * `WaitUntilTaskIsBought` waits for the purchase. The last two share the touch area, so they must
 * run in that order. `OnEnd` records the tutorial as shown.
 */
#include "tutorials/home/StarTaskTutorials.h"

#include "app/ui/touch/ActionButton.h"
#include "app/ui/touch/TouchPassArea.h"
#include "data/stores/UserPropertiesDao.h"
#include "episodes/HomeAccess.h"
#include "episodes/framework/EpisodeService.h"
#include "episodes/scripts/Episode01.h"
#include "episodes/task_ui/StarTaskActionButton.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "home/panels/MainSceneLevelButton.h"
#include "tutorials/MainTutorialService.h"
#include "tutorials/home/TutorialTriggerFlowTasks.h"

namespace {

using Speech = StarTaskTutorial::Speech;

// Each line needs a button label, because `Play` waits for the continue button after it. Without
// one the button would be hidden and the routine would wait for good.
constexpr Speech Welcome[] = {
    {"Hi there! Welcome to <color=#F3983E><size=5.3>Mirethorn</size></color> Studios! My name is Orvo the Beaver.",
     4.5f,
     {0, 0.6f},
     {4.4564f, 2.1f},
     "Okay!"},
    {"I am an actor and all of my movies are shot in this studio!", 4.5f, {0.1f, 0.6f}, {4.6f, 2.1f}, "Cool!"},
    {"Shooting a movie requires a lot of hard work so I need your help!", 4.5f, {0.1f, 0.6f}, {4.8f, 2.1f}, "Sure!"},
    {"Sometimes we'll be a fearless pirate, other times we'll be a prince charming... ",
     4.05f,
     {0, 0.6f},
     {4.8f, 2.1f},
     "Super!"},
};
// Has no button label, as the player goes on by tapping the task itself.
constexpr Speech FirstTask{
    "Let's start! To progress in a movie, we'll need to complete the tasks shown by clapperboards. ",
    4.5f,
    {0, 0.1f},
    {4.9f, 2.8f}};
constexpr Speech NotEnoughStars{
    "We don't have enough stars to do the next task! Let's beat a level and earn a star to see what's next!",
    4.5f,
    {0.2f, 0.1f},
    {4.9f, 2.8f}};
constexpr Speech SecondTask{
    "Impressive! Now, we have enough stars to complete the next task!", 4.5f, {0.2f, 0.1f}, {5, 2.8f}};
constexpr Speech Showtime{
    "Perfect! We are ready to shoot the movie! IT'S SHOWTIME!", 4.3f, {0.1f, 0.6f}, {4.9f, 2.1f}, "Let's Go!"};

constexpr Vec3 SpeechOffset{0.36f, 4.46f, 0};  // from Orvo
constexpr Vec2 TaskAreaSize{4.5f, 2}, PlayAreaSize{4, 2};
constexpr float FirstTaskAreaOffsetX = 1.15f, SecondTaskAreaOffsetX = 1.25f;  // towards the info bar
constexpr float FirstButtonDelay = 1.75f, SecondButtonDelay = 1;
constexpr float RevealDuration = 3, ThumbsUpDuration = 1.8333334f, LightsDelay = 0.45f;

void SetShown(const char* key) { UserPropertiesDao::Instance().SetKey(key, "1"); }

}  // namespace

// Must be built while `Episode01` is the active episode: the cast gives null for another one, and
// the scenes use `_episode` throughout.
StarTaskTutorial::StarTaskTutorial(StarTaskButtonTutorialDialog& dialog, int taskId)
    : HomeTutorial(dialog),
      _tutorialDialog(&dialog),
      _targetButton(StarTaskButtonService::Instance().GetTutorialButton(taskId)),
      _episode(dynamic_cast<Episode01*>(EpisodeService::ActiveBaseEpisode())),
      _taskId(taskId) {
    dialog.SetModalBackdropAlpha(0);
    dialog.ShowDialog(false);
}

void StarTaskTutorial::Say(const Speech& speech) {
    StarTaskButtonTutorialDialog& dialog = *_tutorialDialog;
    dialog.SetTutorialText(speech.text, speech.fontSize);
    dialog.UpdateTextPosition(speech.position, speech.size);
    dialog.ShowContinueButton(speech.buttonText != nullptr);
    if (speech.buttonText) dialog.SetContinueButtonText(speech.buttonText);
    // Worked out anew for each line from where Orvo is now. With Orvo at (1, 2) the bubble goes to
    // (1.36, 6.46).
    dialog.SetDialogPosition(_episode->GetOrvoPosition() + SpeechOffset);
    dialog.ShowDialog(true);
    dialog.PlayTextAndButtonAnimation();
}

Routine StarTaskTutorial::WaitForContinue() {
    // The routine waits on this signal while the lambda sets its own copy, which relies on copies
    // sharing one state. A new signal for each call keeps an earlier press from answering a later
    // wait.
    Signal pressed;
    _tutorialDialog->SetContinueButtonAction([pressed]() mutable { pressed.Set(); });
    co_await pressed;
}

Routine StarTaskTutorial::ShowTaskButton(float areaOffsetX, std::function<void()> onTap) {
    _targetButton->UpdateState(0);
    ActionButton* const button = _targetButton->EnableTutorialMode(true);
    // The touch area comes only after the button is enabled, so no tap is let through to a button
    // that isn't ready.
    co_await Until([this] { return _targetButton->ActionButton->Enabled; });
    _touchPassArea = CreateTouchPassArea(*button, TaskAreaSize);
    // The shift makes the area take in the info bar. With a direction of -1 and an offset of 1.25,
    // a button at x = 2 gets an area at x = 0.75.
    _touchPassArea->Object()->SetPosition(_targetButton->Object()->Position() +
                                          Vec3(_targetButton->ChooseInfoDirection() * areaOffsetX, 0, 0));
    if (onTap) _tutorialDialog->Listen(_touchPassArea->OnTouchEnded, [onTap](Vec2) { onTap(); });
}

/// Counting taps instead would run ahead of a button that refused one.
Routine StarTaskTutorial::WaitUntilTaskIsBought() {
    co_await Until([this] { return StarTaskDataService::GetTask(1, _taskId).Done(); });
    // The area outlasts refused taps, so the player can try again until the task is done.
    Destroy(_touchPassArea->Object());
}

// ---- the first task ----

Routine TaskMapButtonTutorial::Play() {
    for (const Speech& speech : Welcome) {
        // True for the first line only: `speech` is a reference, so its address is that of the
        // array element.
        _episode->PlayOrvoTalkingAnimation(&speech == Welcome);
        Say(speech);
        co_await WaitForContinue();
    }

    _episode->PlayOrvoShowingFirstTaskAnimation();
    Say(FirstTask);
    co_await Seconds(FirstButtonDelay);
    Signal tapped;
    const std::function<void()> onTap = [tapped]() mutable { tapped.Set(); };
    co_await ShowTaskButton(FirstTaskAreaOffsetX, onTap);
    co_await tapped;
    // The bubble closes at the first tap. The purchase is awaited separately, since that tap may
    // not have bought the task.
    _tutorialDialog->PlayCloseAnimation();

    co_await WaitUntilTaskIsBought();
    _targetButton->EnableTutorialMode(false);
    StarTaskButtonService::Instance().GetTutorialButton(2)->SetNotAvailable();  // the next tutorial brings it in
    co_await Seconds(RevealDuration);
    _episode->PlayOrvoThumbsUpAnimation();
    co_await Seconds(ThumbsUpDuration);
    End();
}

// This also runs when the routine fails part way, so the keys are recorded then too.
void TaskMapButtonTutorial::OnEnd() {
    SetShown(MainTutorialService::DidShowTaskButtonTutorialKey);
    SetShown(MainTutorialService::DidShowTaskDialogTutorialKey);
    // Lines up the play button tutorial, whose condition needs the first task to be done.
    std::make_shared<PlayButtonTutorialTriggerFlowTask>()->Register();
}

// ---- the play button ----

Routine PlayButtonTutorial::Play() {
    _episode->PlayOrvoShowingSecondTaskAnimation();
    Say(NotEnoughStars);
    co_await Seconds(SecondButtonDelay);

    const MainScenePlayButton& playButton = *Home::GetPanels().PlayButton;
    TouchPassArea* const area = CreateTouchPassArea(*playButton.Button, PlayAreaSize);
    area->Object()->SetPosition(playButton.GetTargetPosition());  // where it rests
    // A tap on either the play button or the task's button ends the tutorial, so this routine
    // doesn't call `End` itself after its last step.
    _tutorialDialog->Listen(area->OnTouchEnded, [this](Vec2) { End(); });
    co_await ShowTaskButton(SecondTaskAreaOffsetX, EndAction());
}

void PlayButtonTutorial::OnEnd() {
    _targetButton->EnableTutorialMode(false);
    _episode->PlayOrvoIdleAnimation();
    SetShown(MainTutorialService::DidShowPlayButtonTutorialKey);
}

// ---- the second task ----

Routine SecondTaskMapButtonTutorial::Play() {
    _episode->PlayOrvoShowingSecondTaskAnimation();
    Say(SecondTask);
    // Without a tap action the bubble stays up until the purchase, and `Say` then reuses it for
    // the next line.
    co_await ShowTaskButton(SecondTaskAreaOffsetX, nullptr);
    co_await WaitUntilTaskIsBought();

    co_await Seconds(RevealDuration);
    _episode->PlayOrvoThumbsUpAnimation();
    Say(Showtime);
    co_await WaitForContinue();

    // The bubble was placed beside Orvo and doesn't follow the scroll, so it is hidden first.
    _tutorialDialog->ShowDialog(false);
    _targetButton->EnableTutorialMode(false);
    co_await _episode->ScrollToSet2();
    co_await Seconds(LightsDelay);
    _episode->PlaySet2LightAnimation();
    End();
}

void SecondTaskMapButtonTutorial::OnEnd() {
    _episode->PlayOrvoIdleAnimation();
    SetShown(MainTutorialService::DidShowSecondTaskButtonTutorialKey);
}
