/*
 * Declares a dialog that holds its own copy of a team, shows its metadata in a container for
 * editing and sends the result on save.
 */
#pragma once

#include "app/dialog/DialogBase.h"
#include "protocol/core/teamData.pb.h"

/// Lets the leader change the team's description, type and required level.
class TeamEditDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/Pages/SocialPage/TeamEditDialog";
    static void Describe(Description<TeamEditDialog>& d);

    Ref<ActionButton> SaveButton;
    Ref<class TeamMetaDataContainer> TeamMetaDataContainer;

    void Initialize(const Tessar::Protobuf::Messages::TeamData& teamData);
    UserFlowState FlowState() const override { return UserFlowState::TeamEditDialog; }

private:
    void TrySaveTeamChanges();

    // A copy, because the dialog that passes the team in closes right after opening this one.
    Tessar::Protobuf::Messages::TeamData _teamData;
};
