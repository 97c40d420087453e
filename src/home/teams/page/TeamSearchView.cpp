#include "home/teams/page/TeamSearchView.h"

#include "analytics/SocialAnalyticsService.h"
#include "app/log/LogManager.h"
#include "app/time/TimeService.h"
#include "app/ui/scroll/AddPooledRow.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/input/InputField.h"
#include "engine/util/Unicode.h"
#include "home/FloatingMessage.h"
#include "home/pages/PageLayout.h"
#include "home/pages/Pages.h"
#include "home/pages/SocialPage.h"
#include "home/profile/TypedName.h"
#include "home/teams/BadWordFilterService.h"
#include "home/teams/page/TeamSearchEntryView.h"

REGISTER_COMPONENT(TeamSearchView);

void TeamSearchView::Describe(Description<TeamSearchView>& d) {
    FIELDS(VerticalScrollableArea, ScrollContent, CreateTeamButton, SearchTeamsButton, SearchBarInputField,
           TopBarContainer, TopBarBackground);
}

void TeamSearchView::Initialize() {
    const float barY = SocialPage::Find()->GetTopBarPoint();
    TopBarContainer->SetY(barY);
    PageLayout::StretchBar(*TopBarBackground, Pages::SocialPageIndex);
    PageLayout::FitWindow(*VerticalScrollableArea, barY - 1.075f, PageLayout::BottomSafePoint());

    CreateTeamButton->AssignAction(UserFlowAction::TeamSearchTeamCreateButton,
                                   [] { SocialPage::Find()->SetPageView(SocialPageViewType::CreateTeam, true); });
    SearchTeamsButton->AssignAction([this] { SearchTeams(); });
    Listen(SearchBarInputField->OnChanged, [this](const std::string& term) {
        SearchBarInputField->SetText(TypedName::Clean(term, "team search term", GetWarningPosition()));
    });
    Listen(SearchBarInputField->OnEndEdit, [this](const std::string& term) { OnEndSearchTermEdit(term); });
}

void TeamSearchView::ShowInternal(bool show) {
    _lastSearchTerm.clear();
    SearchBarInputField->SetText("");
    ScrollContent->RemoveAllChildren();
    InnerView::ShowInternal(show);
    if (show) RequestTeamSuggestion();
}

void TeamSearchView::OnEndSearchTermEdit(const std::string& term) {
    const bool hadTerm = !std::exchange(_lastSearchTerm, term).empty();
    if (hadTerm && term.empty()) RequestTeamSuggestion();
}

void TeamSearchView::RequestTeamSuggestion() {
    SocialService::Instance().GetTeamSuggestions(MakeListHandler(TeamJoinData::ChannelSuggested));
}

void TeamSearchView::SearchTeams() {
    const std::string term(Trim(SearchBarInputField->GetText()));  // phone keyboards add a space to a word
    if (TypedName::IsTooShort(term))
        return ShowFloatingMessage("At least three\ncharacters are needed!", GetWarningPosition());
    if (!BadWordFilterService::Instance().IsWordValid(term)) {
        LogManager::LogWarning(LogTag::BadWordFilter, "Inappropriate word exist in search term!");
        return ShowFloatingMessage("Your search contains\ninappropriate words.", GetWarningPosition());
    }
    SocialService::Instance().SearchTeam(term, MakeListHandler(TeamJoinData::ChannelSearch));
}

SocialService::OnTeams TeamSearchView::MakeListHandler(int triggerChannel) {
    return WhileAlive([this, triggerChannel](int status, const std::vector<Messages::TeamMetaData>& teams) {
        if (!Object()->IsActive()) return;
        if (status == SocialService::ResultConnectionFailure) SocialService::Instance().UpdateSocialPageView(false);
        if (status == SocialService::ResultSuccess) OnTeamListReceive(teams, triggerChannel);
    });
}

void TeamSearchView::OnTeamListReceive(const std::vector<Messages::TeamMetaData>& teams, int triggerChannel) {
    ScrollContent->RemoveAllChildren();
    for (const Messages::TeamMetaData& team : teams) {
        auto data = std::make_shared<TeamSearchEntryData>();
        data->TeamMetaData = team;
        data->TriggerChannel = triggerChannel;
        data->CreationTime = TimeService::Instance().CurrentTimeInSeconds();
        AddPooledRow<TeamSearchEntryView>(*ScrollContent, "UI/Pages/SocialPage/TeamSearchEntry", data);
    }
    VerticalScrollableArea->ScrollContentToTop();
}
