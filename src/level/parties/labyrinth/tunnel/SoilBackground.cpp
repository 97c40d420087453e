/*
 * Dresses a back wall by switching on a few hidden sprites: one soil, then stones, then cracks if
 * the soil is plain. Scatter removes what it shows from the component's own list, so a second call
 * would draw from what is left.
 */
#include "level/parties/labyrinth/tunnel/SoilBackground.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"

REGISTER_COMPONENT(SoilBackground);

void SoilBackground::Describe(Description<SoilBackground>& d) { FIELDS(Soils, Stones, Cracks); }

/// Shows up to `most` different ones at random places.
static void Scatter(std::vector<Ref<SpriteRenderer>>& details, int most, Sorting sorting) {
    for (int left = Random::Integer(0, most + 1); left > 0 && !details.empty(); --left) {
        const auto detail = details.begin() + Random::Integer(0, int(details.size()));
        SceneObject& object = *(*detail)->Object();
        object.SetActive(true);
        object.SetLocalPosition(Vec3(Random::Number(-0.4f, 0.4f), Random::Number(-0.4f, 0.4f), 0));
        object.SetLocalRotation(Random::Number(-30, 30));
        sorting.ApplyTo(**detail, 1);
        // Taken out so that it can't be picked twice. This invalidates the iterator, so it comes
        // last.
        details.erase(detail);
    }
}

void SoilBackground::Initialize(Sorting sorting) {
    // Draws 0 to 9, so seven walls in ten are plain.
    const bool isPlain = Random::Integer(0, 10) >= 3;
    SpriteRenderer& soil = *Soils.at(isPlain ? 0 : 1);
    soil.Object()->SetActive(true);
    sorting.ApplyTo(soil);
    Scatter(Stones, 1, sorting);
    if (isPlain) Scatter(Cracks, 2, sorting);
}
