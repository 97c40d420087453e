#pragma once

#include "engine/test/TestEngine.h"

class DialogBase;
class InProcessServer;
class StudioGame;

/// The whole game without a window, played by touch. See tests/README.md.
class WholeGame : public testing::Test {
protected:
    struct ScreenSize {
        int width = 1080, height = 1920;
    };

    WholeGame();
    ~WholeGame() override;

    // ---- starting: each call begins with an empty save and returns when the scene is at rest ----
    /// At home, as a player who has just reached `playerLevel`.
    void OpenHome(int playerLevel = 1);
    /// In a main level, as a player who has just reached it.
    void OpenLevel(int levelNo);
    /// Like a fresh install.
    void OpenAsNewPlayer();
    /// Kills the game and starts it again on the same save, that much later.
    void Restart(int64_t secondsAway = 0) { RestartAfter({}, secondsAway); }
    /// The same; `whileClosed` may change the save's files.
    void RestartAfter(const std::function<void()>& whileClosed, int64_t secondsAway = 0);

    // ---- the server; without one the game has no network ----
    /// Call it before opening the game. The server survives restarts, and each `Open...` is another player of it.
    /// It lists no event or party until the test names them in its `Calendar()`.
    InProcessServer& StartServer();
    /// Runs until every command has ended and no scene is loading. Long enough for a second login.
    void WaitForBackend();
    static int UserId();

    // ---- scenes and dialogs ----
    static bool IsAtHome();
    static bool IsInLevel();
    bool WaitForHome() { return engine->StepUntil(IsAtHome); }
    bool WaitForLevel() { return engine->StepUntil(IsInLevel); }
    static DialogBase* TopDialog();
    /// The top dialog if it is a `T`, else null.
    template <class T> static T* Shown() { return dynamic_cast<T*>(TopDialog()); }
    /// Returns in the frame in which it opens. Fails the test and returns null if it doesn't.
    template <class T> T* WaitForDialog(float seconds = 20) {
        EXPECT_TRUE(engine->StepUntil([] { return Shown<T>() != nullptr; }, seconds)) << "the dialog does not open";
        return Shown<T>();
    }

    // ---- touches ----
    /// Taps the button whose object path ends in `name`, such as "BuyButton" or "Hammer/Button". Waits until a finger
    /// can press it, and fails the test if that never happens.
    void Tap(std::string_view name);
    /// Taps that place at once, whatever covers or locks it.
    void Tap(const Component& target);
    void TapBackdrop();

    // ---- the clock, in UTC seconds; it starts at 2026-01-01 00:00 ----
    static int64_t Now();
    /// Jumps there and runs two frames.
    void SetNow(int64_t seconds);
    void PassTime(int64_t seconds) { SetNow(Now() + seconds); }
    /// Sets the device's clock forward, or back if negative. The server's stays right.
    void ShiftDeviceClock(int64_t seconds);

    // ---- the current level ----
    /// Taps the largest group. Returns false if there is none.
    bool PlayMove();
    static void LeaveMoves(int count);
    /// Lowers every goal to that amount.
    static void LeaveGoals(int amount);
    /// Plays the last move; the offer of extra moves follows.
    void RunOutOfMoves();
    /// Completes the goals without a move. Returns when the celebration starts.
    void Win();
    /// Like `Win`, but the last item of each goal is collected by real moves.
    void WinByPlaying();
    /// Wins, skips the celebration and continues to the next scene.
    void WinAndLeave();
    /// Runs out of moves and refuses the offer. Returns when the retry dialog opens.
    void Lose();
    /// Fills the board with crates. Returns when the dialog opens that offers a new start.
    void LeaveNoPossibleMove();

    // ---- checks ----
    /// Of the current scene, and of its input.
    static void ExpectFreeLocks();
    static void ExpectNoErrors();

    /// Runs at every launch and restart, after the engine exists and before the game's first frame. Whatever else
    /// stands in for the outside world connects here; as a member of the fixture it survives restarts.
    virtual void BeforeFirstFrame() {}

    /// Read at every launch.
    ScreenSize screen;
    bool graphics = false;
    bool listening = false;
    bool tutorials = false;            // without them, every level and the home scene take any tap at once
    std::optional<int> coinGroup = 0;  // the coin economy of a player on level 1; nullopt draws one as the game does
    std::unique_ptr<InProcessServer> server;
    std::unique_ptr<TestEngine> engine;

private:
    void Open(int firstLevel, int playerLevel);
    void Launch(std::optional<int64_t> utcMilliseconds);
    void DeleteSave();

    std::unique_ptr<StudioGame> _game;
    std::string _saveFolder;
};
