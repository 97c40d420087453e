/*
 * Shows one of three signs for a stage and hides the other two, with the mole's sign marking the
 * current stage by colour and size. Initialize must run before Show, which needs the stored scale.
 */
#include "level/parties/labyrinth/pieces/LabyrinthStepIndicator.h"

#include "engine/text/Text.h"
#include "engine/util/Format.h"

REGISTER_COMPONENT(LabyrinthStepIndicator);

void LabyrinthStepIndicator::Describe(Description<LabyrinthStepIndicator>& d) {
    FIELDS(StageText, MoleObject, TickObject, CoinObject, CurrentColor, NonCurrentColor);
}

void LabyrinthStepIndicator::Initialize(int stage) {
    StageText->SetText(Format("Stage {0}", stage));
    _initialScale = Object()->LocalScale();
}

void LabyrinthStepIndicator::Show(const Ref<SceneObject>& sign) {
    for (const Ref<SceneObject>& other : {MoleObject, TickObject, CoinObject}) other->SetActive(other == sign);
    const bool isCurrent = sign == MoleObject;
    StageText->SetColor(isCurrent ? CurrentColor : NonCurrentColor);
    // Scaling from the stored size keeps repeated calls from adding up.
    Object()->SetLocalScale(_initialScale * (isCurrent ? 1.2f : 1.0f));
}
