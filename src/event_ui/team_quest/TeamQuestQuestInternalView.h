#pragma once

#include "app/ui/Sorting.h"
#include "events/team_quest/TeamQuestTypes.h"

class Text;

/// The picture of one kind of quest, with its target and description. All pictures are centred and equally large.
class TeamQuestQuestInternalView final : public Component {
public:
    /// Where its parts sit on a card.
    struct Layout {
        static void Describe(Description<Layout>& d);
        Vec2 Position;
        float SpriteScale = 1;
        Vec2 TargetPosition;
        float TargetScale = 1;
        float DescriptionY = 0;
    };
    static void Describe(Description<TeamQuestQuestInternalView>& d);

    /// These two return null for an unknown kind. An icon is the picture alone.
    static TeamQuestQuestInternalView* Create(TeamQuestQuestType type, SceneObject* parent);
    static TeamQuestQuestInternalView* CreateIcon(TeamQuestQuestType type, SceneObject* parent, Sorting sorting);

    Ref<SortingGroup> QuestSpriteContainer;
    Ref<SceneObject> ShadowContainer;
    Ref<Text> TargetText, DescriptionText;

    void UpdateText(TeamQuestQuestType type, int target);
    void ShowDescription(bool show);
    /// Moves the parts over that time, or at once for 0.
    void AdjustSizeAndPositions(const Layout& layout, float seconds);

private:
    Sequence _adjusting;
};
