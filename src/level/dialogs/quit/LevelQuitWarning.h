#pragma once

#include "engine/core/SceneObject.h"

class LevelQuitWarningCharacter;
class LevelQuitWarningSpeechBubble;
enum class EventType;

/// A panel in which a character tells the player what giving up would lose in live events. Two dialogs use it.
class LevelQuitWarning final : public Component {
public:
    enum class Location { EgoDialog, LevelQuitDialog };
    /// The events in which this level has earned something.
    struct AtStake {
        std::vector<EventType> events;
        bool isMarathonStepReached = false;  // a reward is waiting
        static AtStake Now();
    };
    static void Describe(Description<LevelQuitWarning>& d);

    Ref<LevelQuitWarningSpeechBubble> SpeechBubble;
    Ref<SceneObject> CharacterContainer;  // its `StateLayout` names the characters that stand elsewhere
    /// Returns null if there is nothing to warn about.
    LevelQuitWarningCharacter* CurrentCharacter() const;

    struct Options {
        bool updateShownState;
    };
    /// False when there is nothing to warn of. With `updateShownState` the race remembers that it has warned on this
    /// level.
    bool Initialize(Location location, Options options = {});
    /// Called by the strategies of levels that count in live events.
    bool ShowEventWarnings() { return ShowEventWarnings(AtStake::Now()); }
    bool ShowEventWarnings(const AtStake& atStake);
    void OnShown() const;

private:
    void ShowWarning(const char* text, const char* character, const char* kind);
    void ShowCharacter(const std::string& path);

    Ref<LevelQuitWarningCharacter> _currentCharacter;
    std::string _lastWarningShown = "none";
    Location _warningLocation = Location::EgoDialog;
    bool _updateShownState = false;
};
