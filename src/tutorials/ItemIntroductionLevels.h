/*
 * Finds the item kind that a main level introduces by a linear search through a fixed table,
 * usable at compile time.
 */
#pragma once

#include "items/ItemType.h"

/// The main levels that introduce an item kind. No level uses a kind before its introduction; the asset build checks
/// that.
class ItemIntroductionLevels {
public:
    // Callers compare with this before they use the result as an item type, so no type in the
    // table may have the value -1.
    static constexpr int TutorialIsNotAvailable = -1;

    struct Introduction {
        int levelNo = 0;
        int itemType = 0;
    };
    // Level numbers must be unique, because the first match wins. The stored shown key is built
    // from the level number, so moving a kind to another level makes its introduction due again
    // for players who have seen it.
    static constexpr Introduction All[] = {
        {4, ItemType::BalloonItem},   {7, ItemType::CrateItem},      {13, ItemType::BirdItem},
        {17, ItemType::CanTossItem},  {21, ItemType::PopcornItem},   {26, ItemType::BubbleItem},
        {31, ItemType::IvyItem},      {41, ItemType::LanternItem},   {51, ItemType::ColorBalloonItem},
        {61, ItemType::GnomeItem},    {71, ItemType::BirdHouseItem}, {81, ItemType::PomegranateItem},
        {91, ItemType::PopsicleItem}, {101, ItemType::IceItem},      {121, ItemType::ColorCrateItem},
        {151, ItemType::FlowerItem},  {181, ItemType::PiggyItem},    {201, ItemType::GiantGnomeItem},
        {251, ItemType::LogItem},     {301, ItemType::StoneItem},    {351, ItemType::JarItem},
        {401, ItemType::CannonItem},  {501, ItemType::SoapItem},     {551, ItemType::BillboardItem},
        {651, ItemType::WallItem},    {701, ItemType::OysterItem},   {751, ItemType::IvyBasketItem},
        {801, ItemType::MailboxItem}, {851, ItemType::ChainItem},    {901, ItemType::GloveItem},
    };

    /// The item type that the level introduces, or `TutorialIsNotAvailable`.
    static constexpr int GetAvailableTutorialItemType(int levelNo) {
        // Level 13 matches the third row and returns BirdItem, while 14 matches none and gives -1.
        for (const Introduction& introduction : All)
            if (introduction.levelNo == levelNo) return introduction.itemType;
        return TutorialIsNotAvailable;
    }
};
