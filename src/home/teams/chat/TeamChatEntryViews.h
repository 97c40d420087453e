#pragma once

#include "app/ui/scroll/PoolableScrollEntryView.h"
#include "home/teams/chat/TeamChatEntryData.h"

class ActionButton;
class BoxCollider;

/// Base of the chat's rows, which grow out of an edge or a corner and shrink back into it.
class TeamChatEntryView : public PoolableScrollEntryViewBase {
public:
    static void Describe(Description<TeamChatEntryView>& d);

    Ref<SceneObject> RelativeContainer;

    void PlayAppearAnimation(Direction anchor) override;
    void PlayDisappearAnimation(Direction anchor, std::function<void()> onComplete) override;
    void OnRecycle() override { ResetContainer(); }

private:
    Vec2 PointOf(Direction anchor) const;
    void ResetContainer();
    void Animate(Vec2 position, float scale, float duration);

    Sequence _sequence;
};

class TeamChatMessageEntryView final : public TeamChatEntryView {
public:
    static void Describe(Description<TeamChatMessageEntryView>& d);

    Ref<SceneObject> OffsetFixer;  // keeps the upper edge in place when the row grows
    Ref<SceneObject> Lines;        // name and message
    Ref<Text> NicknameText, MessageText, DateText;
    Ref<SpriteRenderer> FrameSpriteRenderer;
    Ref<ActionButton> ReportButton;
    Ref<BoxCollider> ReportButtonCollider;

    void Initialize(const std::shared_ptr<TeamChatMessageEntryData>& data);
};

class TeamBroadcastMessageEntryView final : public TeamChatEntryView {
public:
    static void Describe(Description<TeamBroadcastMessageEntryView>& d);

    Ref<Text> MessageText;

    void Initialize(const std::shared_ptr<TeamBroadcastMessageEntryData>& data) { MessageText->SetText(data->Message); }
};

class TeamLifeRequestEntryView final : public TeamChatEntryView {
public:
    static void Describe(Description<TeamLifeRequestEntryView>& d);

    Ref<Text> NicknameText, AmountText;
    Ref<SpriteRenderer> BarFillSprite;
    Ref<SceneObject> HelpButtonContainer;
    Ref<ActionButton> HelpButtonEnabled, HelpButtonDisabled;
    bool HelpAvailable = true;  // false for the player's own request

    void Initialize(const std::shared_ptr<TeamLifeRequestEntryData>& data);
    void OnRecycle() override;

private:
    void OnDataUpdate();
    void EnableHelpButton(bool enable);
    void SendLife();

    std::shared_ptr<TeamLifeRequestEntryData> _data;
    Subscription _dataUpdated;
};
