#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class Text;

/// Watches whether the player's progress reaches the disk. While it does not, this retries the save and shows a banner
/// once in each scene. It also tells of a save that was damaged or can't be read. The banner takes no touches, so it
/// can appear at any moment.
class SaveNotice final : public Component {
public:
    static void Describe(Description<SaveNotice>& d);
    static SaveNotice& Create();

    Ref<SceneObject> Banner;
    Ref<Text> TitleText, InfoText;

    /// For a save that can't be read. This banner stays.
    void ShowUnreadable();

    void Update() override;
    void OnPause(bool paused) override;

private:
    void Show(const char* title, const char* info);
    void ShowBriefly(const char* title, const char* info);

    Sequence _sequence;
    double _nextRetryTime = 0;
    bool _isWrongSaveOpen = false;
    int _warnedSceneId = 0;  // the scope of the scene that has shown the warning; 0 while saving works
};
