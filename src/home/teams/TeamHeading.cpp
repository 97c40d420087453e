#include "home/teams/TeamHeading.h"

#include "home/teams/PlayerText.h"
#include "home/teams/dialogs/TeamMetaDataContainer.h"
#include "protocol/core/teamMetaData.pb.h"

static float HeightOf(const Text& text) {
    return text.GetText().empty() ? 0 : std::min(text.PreferredHeight(), text.Size().y);
}

void ShowTeamHeading(const Tessar::Protobuf::Messages::TeamMetaData& team, Text& name, Text& description,
                     SceneObject& parent) {
    name.SetText(PlayerText::Name(team.name()));
    description.SetText(PlayerText::ForDisplay(team.teamtext(), TeamMetaDataContainer::MaxDescriptionLength));
    parent.SetLocalY((HeightOf(name) - HeightOf(description)) * -0.5f);
}
