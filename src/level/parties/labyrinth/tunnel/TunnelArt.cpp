/*
 * Looks up all the tiles' art once, in the constructor, so that drawing a tile only has to pick a
 * member. The soil template and the floor come straight from ResourcesService; the beams, shadows
 * and logs come from its labyrinth sprite dictionary. Names are matched at run time, so renaming a
 * sprite means changing its string here.
 */
#include "level/parties/labyrinth/tunnel/TunnelArt.h"

#include "app/resources/ResourcesService.h"
#include "app/resources/SpriteDictionaryObject.h"
#include "level/parties/labyrinth/tunnel/SoilBackground.h"

TunnelArt::TunnelArt() {
    ResourcesService& resources = ResourcesService::Instance();
    SoilPrefab = resources.GetTemplate<SoilBackground>("UI/Party/Labyrinth/LabyrinthSoil");
    Floor = resources.GetBorderSprite("1111");

    // Dereferenced at once, so the dictionary must be available before a TunnelArt is constructed.
    const SpriteDictionaryObject& sprites = *resources.GetLabyrinthBorderSprites();
    BeamSprites[0] = sprites.GetSprite("TunnelWoodBeam01");
    BeamSprites[1] = sprites.GetSprite("TunnelWoodBeam02");
    ShadowTopSprite = sprites.GetSprite("TunnelShadowTop");
    ShadowBottomSprite = sprites.GetSprite("TunnelShadowBottom");
    ShadowSideSprite = sprites.GetSprite("TunnelShadowSide");
    ShadowTopCornerSprite = sprites.GetSprite("TunnelShadowTopCorner");
    ShadowTopCornerShortSprite = sprites.GetSprite("TunnelShadowTopCornerShort");
    ShadowBottomCornerSprite = sprites.GetSprite("TunnelShadowBottomCorner");
    ShadowBottomCornerShortSprite = sprites.GetSprite("TunnelShadowBottomCornerShort");
    // Vertical logs come in two lengths, horizontal ones in three. Only the logs' names end in _0.
    LogVerticalUp = sprites.GetSprite("TunnelWoodVerticalUp_0");
    LogVerticalUpShort = sprites.GetSprite("TunnelWoodVerticalUpShort_0");
    LogVerticalDown = sprites.GetSprite("TunnelWoodVerticalDown_0");
    LogVerticalDownShort = sprites.GetSprite("TunnelWoodVerticalDownShort_0");
    LogHorizontalLeftLong = sprites.GetSprite("TunnelWoodHorizontalLeftLong_0");
    LogHorizontalLeft = sprites.GetSprite("TunnelWoodHorizontalLeft_0");
    LogHorizontalLeftShort = sprites.GetSprite("TunnelWoodHorizontalLeftShort_0");
    LogHorizontalRightLong = sprites.GetSprite("TunnelWoodHorizontalRightLong_0");
    LogHorizontalRight = sprites.GetSprite("TunnelWoodHorizontalRight_0");
    LogHorizontalRightShort = sprites.GetSprite("TunnelWoodHorizontalRightShort_0");
}
