/*
 * Plays the game at random and fails when an error is logged or the play button can't be reached
 * any more. Roam alternates between rounds of weighted actions, chosen by Act, and a search by
 * FindPlayButton, with CheckLogs after each. Roam seeds _chance once and later choices draw from
 * it, so one more draw changes the rest of a run with the same seed. Time limits use
 * SecondsPlayed, which carries on across Kill, and Note collects the actions that Report prints
 * after a failure.
 */
#include "game/Monkey.h"

#include <google/protobuf/message.h>

#include "app/ReadLog.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogBase.h"
#include "app/levels/LevelType.h"
#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "engine/input/InputField.h"
#include "engine/input/InputSystem.h"
#include "engine/util/Format.h"
#include "game/Buttons.h"
#include "home/MainSceneUI.h"
#include "home/Scratching.h"
#include "home/daily_bonus/DailyBonusDialog.h"
#include "home/daily_bonus/DailyBonusEntry.h"
#include "home/pages/Pages.h"
#include "home/panels/MainSceneLevelButton.h"
#include "home/panels/Panels.h"
#include "home/prompts/GameQuitDialog.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level/strategies/LevelStrategyService.h"
#include "parties/PartyRuns.h"
#include "play_levels/PartyPlayers.h"
#include "play_levels/SimplePlayer.h"
#include "server/InProcessServer.h"
#include "tutorials/FollowHomeTutorial.h"
#include "tutorials/FollowLevelTutorial.h"
#include "tutorials/framework/TutorialDialog.h"

namespace {

constexpr double SecondsBetweenSearches = 120;
constexpr double LongestSearch = 400;  // the first levels can only be left by winning them
constexpr size_t ReportedActions = 60;

// One unobstructed button anywhere below the play button's object is enough. Outside the home
// scene, Find gives null and the answer is false.
bool IsPlayButtonReady() {
    const MainSceneUI* const home = MainSceneUI::Find();
    if (!home || !home->Pages->IsEpisodePageActive()) return false;
    return std::ranges::any_of(home->Panels->PlayButton->Object()->GetComponentsBelow<ButtonBase>(),
                               [](const ButtonBase* button) { return FindObstacle(*button).empty(); });
}

}  // namespace

void Monkey::Roam(int playerLevel, uint32_t seed, double minutes) {
    // Must come before the first random choice, which is the screen size below.
    _chance.seed(seed);
    tutorials = true;
    screen = AnyOf(std::vector<ScreenSize>{{1080, 1920}, {1080, 2340}, {1536, 2048}, {720, 1600}});
    StartServer().Calendar().ListAll();
    playerLevel == 1 ? OpenAsNewPlayer() : OpenHome(playerLevel);

    while (SecondsPlayed() < minutes * 60 && !HasFailure()) {
        // The end of the run cuts the last round short. In a run of 3 minutes the first search is
        // due at 120 s; if it takes 10 s, the next is due at min(130 + 120, 180) = 180 s.
        const double nextSearch = std::min(SecondsPlayed() + SecondsBetweenSearches, minutes * 60);
        while (SecondsPlayed() < nextSearch && engine->Log().empty() && !HasFailure()) Act();
        // The round above stops at the first line in the engine's log, so the actions noted last
        // are those that led to it.
        CheckLogs();
        if (!HasFailure()) EXPECT_TRUE(FindPlayButton()) << "The play button can't be reached.";
        // The search plays too and may cause errors of its own.
        CheckLogs();
        server->Requests().clear();
    }
    if (HasFailure()) ADD_FAILURE() << Report();
}

void Monkey::Act() {
    static constexpr Action actions[] = {
        {"wait", 200, &Monkey::Wait},
        {"press", 330, &Monkey::PressAnyButton},
        {"press two", 30, &Monkey::PressTwoButtons},
        {"tap", 130, &Monkey::TapAnywhere},
        {"drag", 40, &Monkey::Drag},
        {"scratch", 5, &Monkey::Scratch},
        {"back", 15, &Monkey::PressBack},
        {"type", 100, &Monkey::Type},
        {"play", 90, &Monkey::PlayMoves},
        {"follow", 20, &Monkey::FollowTutorial},
        {"hasten", 30, &Monkey::HastenLevelEnd},
        {"pause", 8, &Monkey::Pause},
        {"clock", 5, &Monkey::MoveClock},
        {"fault", 12, &Monkey::OrderFault},
        {"network", 4, &Monkey::SwitchNetwork},
        {"kill", 1, &Monkey::Kill},
    };
    // Draws an action in proportion to its weight. The weights add up to 1020; a ticket of 540
    // loses 200 for "wait" and 330 for "press", and the remaining 10 is below 30, so "press two"
    // is chosen. The ticket must be less than the total, or the loop would run past the array.
    int total = 0;
    for (const Action& action : actions) total += action.weight;
    int ticket = Below(total);
    const Action* chosen = actions;
    for (; ticket >= chosen->weight; ++chosen) ticket -= chosen->weight;
    // Noted before it is performed, so that a failing action appears in the report.
    Note(chosen->name);
    (this->*chosen->perform)();
}

// ---- fingers and keys ----

void Monkey::Wait() { engine->Step(AnyOf(std::array{1, 3, 10, 20, 30, 45, 60, 150})); }

// Whether this is the quit button is settled before the tap, because the dialog may be gone
// afterwards. Quitting is played as a kill, so the run goes on with a new launch.
void Monkey::Press(const ButtonBase& button) {
    Note("  " + PathOf(button.Object()));
    const GameQuitDialog* const quit = Shown<GameQuitDialog>();
    const bool quits = quit && &button == &*quit->QuitButton;
    Tap(button);
    if (quits) Kill();
}

void Monkey::PressAnyButton() {
    const std::vector<const ButtonBase*> buttons = PressableButtons();
    if (buttons.empty()) return engine->Step(10);
    const ButtonBase& button = *AnyOf(buttons);
    // Kept from before the press, which may remove the button. The second tap then hits whatever
    // is there by now.
    const Vec2 place = MiddleOf(button);
    Press(button);
    if (Below(8) == 0) engine->Tap(place);  // a double tap
}

// Both fingers are down before the first one lifts. The two draws are independent, so they may
// pick the same button, and the places are fixed at the start because a button may vanish between
// the steps.
void Monkey::PressTwoButtons() {
    const std::vector<const ButtonBase*> buttons = PressableButtons();
    if (buttons.empty()) return;
    const Vec2 first = MiddleOf(*AnyOf(buttons)), second = MiddleOf(*AnyOf(buttons));
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        engine->Touch(first, phase, 1);
        engine->Step(Below(2));
        engine->Touch(second, phase, 2);
        engine->Step(AnyOf(std::array{1, 1, 40}));
    }
}

Vec2 Monkey::AnyPlace() {
    const CameraService& camera = CameraService::Instance();
    // Places are measured from the middle of the view: a screen 10 units wide gives x from -5 to
    // 5.
    std::uniform_real_distribution<float> share(-0.5f, 0.5f);
    return {share(_chance) * camera.ScreenWidth, share(_chance) * camera.ScreenHeight};
}

void Monkey::TapAnywhere() { engine->Tap(AnyPlace()); }

void Monkey::Drag() {
    const Vec2 from = AnyPlace(), to = AnyPlace();
    const int frames = 2 + Below(20);
    for (int frame = 0; frame < frames; ++frame) {
        // With 4 frames the finger is at 0, 1/4, 1/2 and 3/4 of the way, and the touch after the
        // loop brings it to the end. One drag in six is cancelled there.
        engine->Touch(from + (to - from) * (float(frame) / frames), frame ? TouchPhase::Moved : TouchPhase::Began);
        engine->Step();
    }
    engine->Touch(to, Below(6) ? TouchPhase::Ended : TouchPhase::Cancelled);
    engine->Step();
}

void Monkey::Scratch() {
    for (int frame = 0; frame <= 60; ++frame) {
        // Frame 0 presses, frames 1 to 59 move and frame 60 lifts. The factor keeps the finger in
        // the middle 70% of the screen in each direction.
        engine->Touch(AnyPlace() * 0.7f, frame == 0   ? TouchPhase::Began
                                         : frame < 60 ? TouchPhase::Moved
                                                      : TouchPhase::Ended);
        engine->Step();
    }
}

void Monkey::PressBack() { engine->PressBack(); }

void Monkey::Type() {
    if (!Keyboard::IsVisible()) return;
    // Texts that are awkward to store or show: blanks, a negative number, format placeholders,
    // markup, quotes, other scripts and great length.
    const std::string texts[] = {
        "Ann", "Stars", "  ", "42", "-1", "{0}%s", "<b><size=900>", "'\";--", "星空 🎬 مرحبا", std::string(300, 'W')};
    InputSystem::FeedText(AnyOf(texts));
    engine->Step();
    using enum InputSystem::Key;
    // Return is listed three times, so three texts in five are followed by it.
    InputSystem::FeedKey(AnyOf(std::array{Return, Return, Return, Backspace, Escape}));
    engine->Step();
}

// ---- levels ----

static bool IsBoardAtRest() {
    // Find gives null when there is no level, which counts as not at rest.
    const StateService* const state = StateService::Find();
    return state && !state->IsAnyLockActive() && !state->FallExist && !state->LevelWinFlowStarted;
}

// The Labyrinth and Simple players are seeded from _chance, so a repeated run repeats their moves.
// Nothing is tapped if no move is found.
void Monkey::PlayOneMove() {
    std::optional<GridPoint> move;
    switch (LevelStrategyService::Instance().LevelType()) {
        case LevelType::Reflex: move = ChooseReflexMove(LevelReflexPartyService::Instance().TargetMatchType); break;
        case LevelType::Labyrinth: move = LabyrinthPlayer(_chance()).ChooseMove(); break;
        default: move = SimplePlayer(_chance()).ChooseMove(*Level::Instance().Grid);
    }
    if (move) PartyRuns::TapCell(*engine, *move);
}

void Monkey::PlayMoves() {
    // Checked anew each time, since a move can end the level or open a dialog. A turn is used up
    // even if the board is still moving.
    for (int moves = 1 + Below(8); moves > 0 && IsInLevel() && !TopDialog(); --moves) {
        if (IsBoardAtRest()) PlayOneMove();
        engine->Step(Below(50));
    }
}

/// Random play would seldom see the end of a level.
void Monkey::HastenLevelEnd() {
    if (!IsInLevel() || TopDialog() || !IsBoardAtRest()) return;
    const int type = LevelStrategyService::Instance().LevelType();
    if (type == LevelType::Reflex || type == LevelType::Labyrinth || LevelMoveService::Instance().MovesLeft() <= 0)
        return;
    // LeaveMoves(1) comes one time in four, LeaveGoals(0) and LeaveGoals(1) three times in eight
    // each.
    if (Below(4) == 0) return LeaveMoves(1);
    LeaveGoals(Below(2));
}

void Monkey::FollowTutorial() {
    std::optional<Vec2> place;
    if (IsInLevel())
        place = LevelTutorials::WaitForInvitation(*engine);
    else if (IsAtHome())
        place = HomeTutorials::WaitForInvitation(*engine);
    if (place) engine->Tap(*place);
}

// ---- the world around the game ----

void Monkey::Pause() {
    engine->Pause(true);
    // The clock jumps during the pause, so the game meets the new time when it resumes. The
    // choices are seconds and SetUtc takes milliseconds.
    engine->SetUtc(Time::ReadUtc() + AnyOf(std::array<int64_t, 4>{1, 40, 2000, 30'000}) * 1000);
    engine->Pause(false);
    engine->Step();
}

void Monkey::MoveClock() {
    using namespace StandIn;
    // Negative steps set the clock back. 31 minutes and a day are listed twice, which doubles
    // their chance.
    PassTime(AnyOf(std::array{-Day, -Hour, -Minute, Minute, 31 * Minute, 31 * Minute, 4 * Hour, Day, Day, 8 * Day}));
}

void Monkey::OrderFault() {
    using StandIn::Fault;
    // Picks from the kinds up to and including ChannelWrongType; a kind declared after it would
    // not be drawn.
    Fault fault{
        .kind = Fault::Kind(Below(Fault::ChannelWrongType + 1)), .code = 1 + Below(5), .seconds = 1.0 + Below(20)};
    // This kind needs a function that changes the reply. Clear resets every field to its default.
    if (fault.kind == Fault::AnswerEdited) fault.edit = [](google::protobuf::Message& reply) { reply.Clear(); };
    Note(Format("  kind {0}", int(fault.kind)));
    server->Order(fault.Times(AnyOf(std::array{1, 1, 1, 3})));
}

void Monkey::SwitchNetwork() { server->SetReachable(Below(3) != 0); }

void Monkey::Kill() {
    // Errors from before the kill are reported first, and a failed run is not restarted.
    CheckLogs();
    if (HasFailure()) return;
    // Must be saved before the restart, because Time::Real counts from the launch.
    _secondsBeforeLaunch = SecondsPlayed();
    Restart(AnyOf(std::array<int64_t, 3>{1, 600, 90'000}));
}

// ---- checks ----

bool Monkey::FindPlayButton() {
    Note("looks for the play button");
    // Faults and a lost network would be excuses for not getting home, so the search starts
    // without them.
    server->ClearFaults();
    server->SetReachable(true);
    const double deadline = SecondsPlayed() + LongestSearch;
    while (SecondsPlayed() < deadline && !HasFailure()) {
        if (IsAtHome() && !TopDialog() && IsPlayButtonReady()) return true;
        StepTowardsHome();
        engine->Step(20);
    }
    return false;
}

// Takes at most one step per call, with the likeliest way out tried first. Most branches are left
// to chance, so a step that achieves nothing is not repeated for ever.
void Monkey::StepTowardsHome() {
    const DialogBase* const dialog = TopDialog();
    const bool isPlaying = IsInLevel() && !dialog && IsBoardAtRest();
    if (Keyboard::IsVisible()) return Type();
    if (Shown<TutorialDialog>() && Below(2) == 0) return FollowTutorial();
    if (const DailyBonusDialog* const cards = Shown<DailyBonusDialog>()) {  // closes when its picked card is uncovered
        const Vec3 card = AnyOf(cards->DailyBonusEntries)->Object()->Position();
        // The leading colons call the free function, which uncovers one place, and not the member
        // that scratches all over the screen.
        return ::Scratch(*engine, {card.x, card.y});
    }
    if (isPlaying && Below(4) != 0) return PlayOneMove();
    if (dialog && dialog->CloseButton && Below(3) != 0 && FindObstacle(*dialog->CloseButton).empty())
        return Press(*dialog->CloseButton);
    if (Below(30) == 0) return Scratch();
    if (Below(2) == 0) return TapAnywhere();
    // Seldom gets its turn: with a board at rest and no keyboard or dialog, the chance is 1/4 *
    // 29/30 * 1/2 * 1/2, about 6%.
    if (isPlaying && Below(2) == 0) return PressBack();
    const GameQuitDialog* const quit = Shown<GameQuitDialog>();
    if (!quit) PressAnyButton();  // a restart would get it out of any screen
}

void Monkey::CheckLogs() {
    EXPECT_EQ(engine->Log(), std::vector<std::string>());
    EXPECT_EQ(ReadLog("Error | Locking"), std::vector<std::string>());
    // Keeps the next check from reporting the same lines again.
    engine->Log().clear();
}

// After a kill at 300 s, the 12th second of the new launch counts as 312.
double Monkey::SecondsPlayed() const { return _secondsBeforeLaunch + Time::Real(); }

void Monkey::Note(const std::string& what) {
    _lastActions.push_back(Format("{0} s: {1}", int(SecondsPlayed()), what));
    // The 61st line pushes out the oldest. A press adds a second line with its button, so the 60
    // lines may cover fewer actions.
    if (_lastActions.size() > ReportedActions) _lastActions.pop_front();
}

std::string Monkey::Report() const {
    std::string report = "Its last actions:\n";
    for (const std::string& action : _lastActions) report += "  " + action + "\n";
    report += "The buttons:\n";
    // Lists the buttons whose middle is on the screen. A path with nothing after it belongs to a
    // button that could be pressed.
    for (const ButtonBase* const button : AllButtons())
        if (CameraService::Instance().IsInBounds(MiddleOf(*button)))
            report += "  " + PathOf(button->Object()) + " " + FindObstacle(*button) + "\n";
    report += "The log:\n";
    for (const std::string& line : ReadLog()) report += "  " + line + "\n";
    return report;
}
