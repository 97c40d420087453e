#pragma once

#include "home/pages/StateViews.h"

class VignetteEffectBase;

/// Shows what teams offer to a player who can't join one yet.
class LockedView final : public InnerView {
public:
    static void Describe(Description<LockedView>& d);

    Ref<VignetteEffectBase> VignetteEffect;
    Ref<SceneObject> TitleContainer, ArtworkContainer, InfoContainer;

    void Initialize() override;

private:
    void RepositionAndResizeContainers();
};

class NoConnectionView final : public NetworkCheckView {
public:
    static void Describe(Description<NoConnectionView>& d) { d.Base<NetworkCheckView>(); }
    NoConnectionView() : NetworkCheckView(LogTag::Social, "Reconnected to social after focus out & in.") {}

private:
    void Reload() override;
};
