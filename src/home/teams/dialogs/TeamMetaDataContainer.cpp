#include "home/teams/dialogs/TeamMetaDataContainer.h"

#include "app/dialog/DialogService.h"
#include "app/input/InputService.h"
#include "app/log/LogManager.h"
#include "app/text/RegexUtil.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inventory/InventoryService.h"
#include "engine/input/InputField.h"
#include "engine/util/Random.h"
#include "engine/util/Unicode.h"
#include "home/FloatingMessage.h"
#include "home/profile/TypedName.h"
#include "home/teams/BadWordFilterService.h"
#include "home/teams/EmojiUtils.h"
#include "home/teams/TeamDataUtils.h"
#include "home/teams/badges/BadgeSelectDialog.h"
#include "home/teams/badges/TeamBadgeView.h"
#include "protocol/core/teamMetaData.pb.h"

REGISTER_COMPONENT(TeamMetaDataContainer);

static constexpr int LargestRandomBadge = 50;

void TeamMetaDataContainer::Describe(Description<TeamMetaDataContainer>& d) {
    FIELDS(BadgeChooseButton, TeamTypeLeftButton, TeamTypeRightButton, RequiredLevelLeftButton,
           RequiredLevelRightButton);
    FIELDS(TeamNameInputField, DescriptionInputField, TeamTypeText, RequiredLevelText, TeamBadgeView);
}

void TeamMetaDataContainer::Initialize() {
    BadgeChooseButton->AssignAction(UserFlowAction::TeamCreateChooseBadgeButton, [this] {
        OpenDialog<BadgeSelectDialog>(WhileAlive([this](int badgeId) { OnSelectBadge(badgeId); }));
    });
    for (const Ref<ActionButton>& button : {TeamTypeLeftButton, TeamTypeRightButton})
        button->AssignAction([this] {
            InputService::Instance().IgnoreRepetition();  // there are only two types
            SetTeamType(_teamType == TeamDataUtils::TeamTypeClosed ? TeamDataUtils::TeamTypeOpen
                                                                   : TeamDataUtils::TeamTypeClosed);
        });
    RequiredLevelLeftButton->AssignAction([this] { DecreaseRequiredLevel(); });
    RequiredLevelRightButton->AssignAction([this] { IncreaseRequiredLevel(); });

    TeamNameInputField->SetCharacterLimit(TypedName::MaxLength);
    DescriptionInputField->SetCharacterLimit(MaxDescriptionLength);
    Listen(TeamNameInputField->OnChanged, [this](const std::string& text) {
        TeamNameInputField->SetText(
            TypedName::Clean(text, "team name", TypedName::MessagePositionFor(*TeamNameInputField)));
    });
    Listen(DescriptionInputField->OnChanged, [this](const std::string& text) { OnUpdateDescription(text); });
}

void TeamMetaDataContainer::SetTeamMetaData(const TeamMetaData& team) {
    _teamId = team.teamid();
    OnSelectBadge(team.badgeid());
    TeamNameInputField->SetText(team.name());
    DescriptionInputField->SetText(EmojiUtils::ParseEmojis(team.teamtext()));
    SetTeamType(team.closed());
    SetRequiredLevel(team.level());
}

void TeamMetaDataContainer::Clear() { SetTeamMetaData({}); }

auto TeamMetaDataContainer::GetTeamMetaData() const -> std::optional<TeamMetaData> {
    const auto refuse = [](const std::string& logLine, const char* message) {
        LogManager::LogWarning(LogTag::BadWordFilter, logLine);
        ShowFloatingMessage(message);
        return std::nullopt;
    };
    const BadWordFilterService& filter = BadWordFilterService::Instance();
    const std::string& name = TeamNameInputField->GetText();
    const std::string& description = DescriptionInputField->GetText();
    if (TypedName::IsTooShort(name))
        return refuse(Format("Team name has less characters than {0}", int(TypedName::MinLength)),
                      "Team name should be\nat least three characters!");
    if (!filter.IsWordValid(name)) return refuse("Inappropriate word exist in team name!", TypedName::InvalidMessage);
    if (!filter.IsWordValid(description))
        return refuse("Inappropriate word exist in description!", "Invalid description. Please\ntype another one.");

    TeamMetaData team;
    team.set_teamid(_teamId);
    team.set_name(name);
    team.set_teamtext(description);
    team.set_badgeid(_badgeId);
    team.set_closed(_teamType);
    team.set_level(_requiredLevel);
    return team;
}

void TeamMetaDataContainer::OnUpdateDescription(const std::string& text) {
    DescriptionInputField->SetText(
        EmojiUtils::ParseEmojis(CutToUtf16Length(RegexUtil::TrimTags(text), MaxDescriptionLength)));
}

void TeamMetaDataContainer::SelectRandomBadge() {
    OnSelectBadge(
        Random::Integer(0, std::min(ResourcesService::Instance().GetTeamBadgeSpriteCount(), LargestRandomBadge + 1)));
}

void TeamMetaDataContainer::OnSelectBadge(int badgeId) {
    _badgeId = badgeId;
    TeamBadgeView->SetBadge(badgeId);
}

void TeamMetaDataContainer::SetTeamType(int teamType) {
    _teamType = teamType;
    TeamTypeText->SetText(TeamDataUtils::TeamTypeText(teamType));
}

void TeamMetaDataContainer::SetRequiredLevel(int level) {
    _requiredLevel = level;
    RequiredLevelText->SetText(std::to_string(level));
}

void TeamMetaDataContainer::DecreaseRequiredLevel() {
    if (_requiredLevel >= RequiredLevelStep) SetRequiredLevel(_requiredLevel - RequiredLevelStep);
}

void TeamMetaDataContainer::IncreaseRequiredLevel() {
    const int next = _requiredLevel + RequiredLevelStep;
    const float y = RequiredLevelText->Object()->Position().y;
    if (next > MaxRequiredLevel)
        ShowFloatingMessage("Required Level limit can't be higher than maximum available level.", {0, y + 1.25f, 0});
    else if (next > InventoryService::Instance().CurrentLevel())
        ShowFloatingMessage(Format("Reach level {0} to increase Required Level limit.", next), {0, y + 0.85f, 0});
    else
        SetRequiredLevel(next);
}

void TeamMetaDataContainer::StartInputFieldToggleTask() {
    StartRoutine([this]() -> Routine {
        for (;; co_await NextFrame())
            for (const Ref<InputField>& field : {TeamNameInputField, DescriptionInputField})
                field->SetEnabled(!DialogService::Instance().IsAnyActiveDialog());
    });
}
