/*
 * Builds the picture of a quest from a template chosen by its kind, and fits its parts to the
 * layout a card asks for. UpdateText fills in the target, while AdjustSizeAndPositions moves
 * picture, shadow and target text together in one sequence. That sequence is kept in _adjusting,
 * so a new layout can replace a move still in progress.
 */
#include "event_ui/team_quest/TeamQuestQuestInternalView.h"

#include "app/resources/ResourcesService.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(TeamQuestQuestInternalView);

using View = TeamQuestQuestInternalView;

void View::Layout::Describe(Description<Layout>& d) {
    FIELDS(Position, SpriteScale, TargetPosition, TargetScale, DescriptionY);
}

void View::Describe(Description<View>& d) {
    FIELDS(QuestSpriteContainer, ShadowContainer, TargetText, DescriptionText);
}

View* View::Create(TeamQuestQuestType type, SceneObject* parent) {
    // Tested before the lookup, which uses the kind's number to find the template.
    if (!QuestTypeExtension::IsKnown(type)) return nullptr;
    return Instantiate(ResourcesService::Instance().GetQuestInternalViewTemplate(int(type)), parent)
        ->GetComponent<View>();
}

View* View::CreateIcon(TeamQuestQuestType type, SceneObject* parent, Sorting sorting) {
    View* const view = Create(type, parent);
    if (!view) return nullptr;
    view->ShowDescription(false);
    view->TargetText->SetEnabled(false);
    view->ShadowContainer->SetActive(false);
    sorting.ApplyTo(*view->QuestSpriteContainer);
    return view;
}

void View::UpdateText(TeamQuestQuestType type, int target) {
    std::string description = QuestTypeExtension::GetQuestDescription(type);
    // Only the first "{}" is replaced: "Collect {} stars" with 20 gives "Collect 20 stars". A text
    // without it stays as it is.
    if (const size_t place = description.find("{}"); place != std::string::npos)
        description.replace(place, 2, std::to_string(target));
    DescriptionText->SetText(description);
    TargetText->SetText(Format("x{0}", target));
}

void View::ShowDescription(bool show) { DescriptionText->SetEnabled(show); }

void View::AdjustSizeAndPositions(const Layout& layout, float seconds) {
    DescriptionText->Object()->SetLocalY(layout.DescriptionY);
    // The earlier move is ended first, or two sequences would pull the same parts to different
    // places.
    _adjusting.Kill();
    _adjusting = Sequence(this);
    _adjusting.Append(MoveTo(Object(), layout.Position, seconds))
        .Join(ScaleTo(QuestSpriteContainer, layout.SpriteScale, seconds))
        .Join(ScaleTo(ShadowContainer, layout.SpriteScale, seconds))
        .Join(MoveTo(TargetText, layout.TargetPosition, seconds))
        .Join(ScaleTo(TargetText, layout.TargetScale, seconds));
    // Without a duration the sequence is completed here, so the parts are in place when the call
    // returns.
    if (seconds == 0) _adjusting.Kill(KillMode::Complete);
}
