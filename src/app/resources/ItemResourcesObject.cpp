#include "app/resources/ItemResourcesObject.h"

#include "app/ui/effects/ParticleController.h"

REGISTER_DATA_ASSET(ItemResourcesObject);

void ItemResourcesObject::Describe(Description<ItemResourcesObject>& d) {
    FIELD(ItemTemplate).Optional();
    FIELD(Sprites).Optional();
    FIELD(Particles).Optional();
}

const Template<ParticleController>& ItemResourcesObject::GetParticle(int index) const {
    static const Template<ParticleController> none;
    return size_t(index) < Particles.size() ? Particles[size_t(index)] : none;
}
