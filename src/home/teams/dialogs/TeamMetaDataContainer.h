#pragma once

#include "protocol/Messages.h"

class ActionButton;
class InputField;

/// The form for a team's name, description, badge, type and required level, shared by creating and editing.
class TeamMetaDataContainer final : public Component {
public:
    using TeamMetaData = Tessar::Protobuf::Messages::TeamMetaData;

    static constexpr int MaxDescriptionLength = 50;
    static constexpr int RequiredLevelStep = 50, MaxRequiredLevel = 1000;

    static void Describe(Description<TeamMetaDataContainer>& d);

    Ref<ActionButton> BadgeChooseButton, TeamTypeLeftButton, TeamTypeRightButton, RequiredLevelLeftButton,
        RequiredLevelRightButton;
    Ref<InputField> TeamNameInputField, DescriptionInputField;
    Ref<Text> TeamTypeText, RequiredLevelText;
    Ref<class TeamBadgeView> TeamBadgeView;

    void Initialize();
    void SetTeamMetaData(const TeamMetaData& team);
    /// Tells the player what is wrong, and returns nullopt, if the name or the description can't be used.
    std::optional<TeamMetaData> GetTeamMetaData() const;
    void SelectRandomBadge();
    void Clear();
    /// Switches the text fields off while a dialog is open, until this object is hidden.
    void StartInputFieldToggleTask();

private:
    void OnUpdateDescription(const std::string& text);
    void OnSelectBadge(int badgeId);
    void SetTeamType(int teamType);
    void SetRequiredLevel(int level);
    void DecreaseRequiredLevel();
    void IncreaseRequiredLevel();

    int64_t _teamId = 0;
    int _teamType = 0, _requiredLevel = 0, _badgeId = 0;
};
