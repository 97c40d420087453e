#include "engine/particles/ParticleSystem.h"

/// Destroys its object when the last particle of the system on it is gone. For effects that are created once and
/// forgotten; frequent ones are pooled, see `ParticleController`.
class DestroyWhenStopped final : public Component {
public:
    static void Describe(Description<DestroyWhenStopped>&) {}
    void OnCreate() override {
        Listen(GetComponent<ParticleSystem>()->OnStopped, [this] { Destroy(Object()); });
    }
};

REGISTER_COMPONENT(DestroyWhenStopped);
