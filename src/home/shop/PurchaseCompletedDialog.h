#pragma once

#include "app/dialog/DialogBase.h"

class SpriteRenderer;
class Text;
class TextCurve;

/// Tells the player how a purchase ended.
class PurchaseCompletedDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/PurchaseCompletedDialog";

    /// `Failed` says that no money was taken. `Unconfirmed` is for a player who has paid, or may have: what they bought
    /// arrives, as `Retry`, with a later replay of the store's purchases.
    NAMED_MEMBER_ENUM(State, Success, Canceled, Failed, Retry, NoConnection, Unconfirmed);

    static void Describe(Description<PurchaseCompletedDialog>& d);

    Ref<Text> TitleText, InfoText;
    Ref<::TextCurve> TextCurve;  // bends the title
    Ref<ActionButton> ContinueButton;
    std::vector<Ref<SceneObject>> InfoIcons;  // success, failure, no connection
    std::vector<Ref<SceneObject>> Scenes;     // what the stage shows with each icon
    Ref<SpriteRenderer> InfoBackgroundSprite;
    std::vector<Asset<Sprite>> InfoBackgroundSprites;  // success, failure

    /// `onComplete` runs when the dialog has closed.
    void Initialize(State state, std::function<void()> onComplete = {});
    State LastState() const { return _lastState; }

    void Close(CloseOptions options = {}) override;
    void OnCloseAnimationCompleted(bool changeUserFlowState) override;

private:
    void EnableInfoIcon(size_t index);

    std::function<void()> _onClose;
    State _lastState = State::Success;
};
