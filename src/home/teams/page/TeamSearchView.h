/*
 * Declares a page built around one scrollable team list, with a search field, a search button and
 * a button for creating a team. A request is answered with a list of teams, and a trigger channel
 * number comes with it to OnTeamListReceive.
 */
#pragma once

#include "home/pages/InnerView.h"
#include "home/teams/SocialService.h"

class ActionButton;
class InputField;
class PoolableScrollContent;

/// Lists suggested teams, or those whose name contains a search term, for a player without a team.
class TeamSearchView final : public InnerView {
public:
    static void Describe(Description<TeamSearchView>& d);

    Ref<class VerticalScrollableArea> VerticalScrollableArea;
    Ref<PoolableScrollContent> ScrollContent;
    Ref<ActionButton> CreateTeamButton, SearchTeamsButton;
    Ref<InputField> SearchBarInputField;
    Ref<SceneObject> TopBarContainer;
    Ref<SpriteRenderer> TopBarBackground;

    void Initialize() override;

private:
    void ShowInternal(bool show) override;
    void OnEndSearchTermEdit(const std::string& term);
    void RequestTeamSuggestion();
    void SearchTeams();
    SocialService::OnTeams MakeListHandler(int triggerChannel);
    void OnTeamListReceive(const std::vector<Messages::TeamMetaData>& teams, int triggerChannel);
    // Lies 0.9 above the top bar's position: with the bar at y = 3 the result is (0, 3.9, 0).
    Vec3 GetWarningPosition() const { return {0, TopBarContainer->Position().y + 0.9f, 0}; }

    std::string _lastSearchTerm;
};
