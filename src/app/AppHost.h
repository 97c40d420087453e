#pragma once

#include <functional>
#include <memory>
#include <string>

class IScene;
enum class AudioTag;
struct UserFlowAction;
struct UserFlowState;
namespace Data::Level {
class LevelData;
}

/// Everything that the application frame needs from the layers above it. `game/StudioHost.cpp` implements and installs
/// it, so that nothing in `app` includes those layers.
class AppHost {
public:
    using LevelData = Data::Level::LevelData;

    static AppHost& Instance() { return *_instance; }
    /// Returns null in a program without the layers above. Before `main` it may not be installed yet.
    static AppHost* Find() { return _instance; }

    // Start-up and scenes.
    /// Shows the notices that the player must answer before the game starts. Calls back at once if there are none.
    virtual void AskForConsent(std::function<void()> onAnswered) = 0;
    /// Loads what must be ready before the loading screen shows.
    virtual void LoadStartUpData() = 0;
    /// Returns false if the game can't start. The player has been told why.
    virtual bool SetUpServices() = 0;
    /// Selects the level that the game opens with, if any; see `SceneManager::FirstLevel`.
    virtual bool TrySelectFirstLevel(int firstLevel) = 0;
    virtual std::shared_ptr<IScene> CreateMainScene() = 0;
    virtual std::shared_ptr<IScene> CreateGamePlayScene() = 0;
    virtual bool IsEpisodePageShown() const = 0;

    // The application loses and regains the focus.
    virtual void OnPause() = 0;
    virtual void OnResume() = 0;

    // The selected level, which decides the camera's size.
    /// Returns null when no level is selected.
    virtual const LevelData* SelectedLevel() const = 0;
    virtual void ClearSelectedLevel() = 0;
    virtual bool IsLargeLevelSelected() const = 0;
    virtual bool IsLargeLevel(const LevelData& levelData) const = 0;

    // Level files.
    struct LevelFile {
        std::string name, folder;
    };
    virtual LevelFile LevelFileOf(int levelNo, int levelType) const = 0;
    /// Returns why the level can't be played, or an empty string.
    virtual std::string FindLevelFault(const LevelData& levelData) const = 0;
    /// Fills in the values that a level file may leave out.
    virtual void CompleteLevel(LevelData& levelData) const = 0;

    // The device.
    /// Does nothing if there is no sound service, so that buttons work without it.
    virtual void PlaySound(AudioTag sound) = 0;
    virtual void PulseForTap() = 0;
    /// Returns a name like "en-US", or an empty string on a computer.
    virtual std::string PhoneCulture() const = 0;

    // Analytics and crash reporting.
    virtual void SetUserFlowState(UserFlowState state) = 0;
    virtual void SetUserFlowAction(UserFlowAction action) = 0;
    /// Safe from any thread.
    virtual void ReportError(const std::string& message) = 0;
    virtual void ReportLockBelowZero(const std::string& lockName) = 0;
    virtual void ReportUnreadableLevel() = 0;

protected:
    /// Constructing the host installs it.
    AppHost() { _instance = this; }
    ~AppHost() = default;

private:
    static inline AppHost* _instance = nullptr;
};
