#pragma once

#include "engine/assets/Template.h"
#include "engine/render/Sprite.h"

class SoilBackground;

/// What the tiles of a labyrinth are drawn with. Each wall is two halves of a log.
struct TunnelArt {
    TunnelArt();

    Template<SoilBackground> SoilPrefab;
    Asset<Sprite> Floor;  // behind the items
    Asset<Sprite> BeamSprites[2];
    Asset<Sprite> ShadowTopSprite, ShadowBottomSprite, ShadowSideSprite;
    Asset<Sprite> ShadowTopCornerSprite, ShadowTopCornerShortSprite;
    Asset<Sprite> ShadowBottomCornerSprite, ShadowBottomCornerShortSprite;
    Asset<Sprite> LogVerticalUp, LogVerticalUpShort, LogVerticalDown, LogVerticalDownShort;
    Asset<Sprite> LogHorizontalLeftLong, LogHorizontalLeft, LogHorizontalLeftShort;
    Asset<Sprite> LogHorizontalRightLong, LogHorizontalRight, LogHorizontalRightShort;
};
