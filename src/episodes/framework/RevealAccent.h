#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

NAMED_ENUM(AccentKind,
    Settle,  // props: drops onto its pivot, squashes and raises dust
    Unfurl,  // cloth: grows from its pivot along `Axis`
    Swing,   // hung things: swings round its pivot and comes to rest
    Kindle,  // lights: its children come on one after the other
);

/// Half a second of motion when an item is revealed; nothing moves when a set is loaded. It belongs on an object below
/// the item's root that no clip moves.
class RevealAccent final : public Component {
public:
    static void Describe(Description<RevealAccent>& d);

    /// Plays every accent below `root`, and has the figures there hop.
    static void PlayAllBelow(const SceneObject& root);
    void Play();

    void OnDisable() override;

private:
    void Settle();
    void Unfurl();
    void Swing();
    void Kindle();

    AccentKind _kind = AccentKind::Settle;
    float _delay = 0;
    float _dustWidth = 2;  // 0 for no dust
    Vec2 _axis{0, 1};      // 1 for each direction that unfurls
    Sequence _sequence;
};
