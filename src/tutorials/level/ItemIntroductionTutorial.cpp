#include "tutorials/level/ItemIntroductionTutorial.h"

#include "board/boosters/PrelevelBoosterService.h"
#include "items/ItemType.h"
#include "protocol/level/LevelData.pb.h"
#include "tutorials/dialogs/ItemIntroductionTutorialDialog.h"

namespace {

using Visual = ItemIntroductionTutorialDialog::Visual;

constexpr Visual Square{}, Round{.particleScale = 2.8f};
constexpr Visual Large{.itemScale = 1.465f, .particleScale = 4.2f, .itemOffset = {-0.7325f, -0.7325f, 0}};

constexpr struct {
    int itemType;
    const char* text;
    Visual visual;
} Introductions[] = {
    {ItemType::BalloonItem, "Make a match next to\na BALLOON to pop it!", Square},
    {ItemType::CrateItem, "Tap cubes next to\na CRATE to break it!", Square},
    {ItemType::BubbleItem,
     "Tap cubes in a BUBBLE\nto collect it!",
     {.particleScale = 2.8f, .particleAlpha = 3 / 255.0f}},
    {ItemType::BirdItem, "Bring a BIRD to the bottom\nto collect it!", Round},
    {ItemType::PopcornItem, "Tap cubes next to a POPCORN\nto make it pop!", Square},
    {ItemType::LanternItem, "Make 2 matches next to\na LANTERN to light it up!", Round},
    {ItemType::CanTossItem, "Tap cubes next to a FRIDGE\nto knock cans down!", Large},
    {ItemType::ColorBalloonItem, "Make a color match next to\na COLOR BALLOON to pop it!", Round},
    {ItemType::GnomeItem, "Remove GNOMES\nby activating power-ups!", Round},
    {ItemType::ColorCrateItem, "Make a color match next to\na COLOR CRATE to break it!", Square},
    {ItemType::PomegranateItem, "Make 3 matches next to\na POMEGRANATE to smash it!", Round},
    {ItemType::IceItem, "Tap cubes next to an ICE CUBE\nbefore it spreads!", Square},
    {ItemType::PopsicleItem, "Make a color match for\neach POPSICLE to break it!", Large},
    {ItemType::FlowerItem, "Make 2 consecutive matches\nnext to a FLOWER to collect it!", Square},
    {ItemType::IvyItem, "Make a match next to IVY\nto remove it!", {.itemScale = 2}},
    {ItemType::GiantGnomeItem, "Hit GIANT GNOME\n4 times with power-ups!", Large},
    {ItemType::LogItem, "Make a match next to\na LOG to cut it!", {.itemScale = 1.935f, .itemOffset = {-1.05f, 0, 0}}},
    {ItemType::JarItem, "Make 2 matches next to\na JAR to break it!", Square},
    {ItemType::StoneItem, "Make 5 matches next to a STONE\nto destroy all that is linked to it!", Square},
    {ItemType::CannonItem, "Make a match next to a CANNON\nto generate BALLOONS!", {.itemOffset = {-0.01f, 0.16f, 0}}},
    {ItemType::PiggyItem, "Hit PIGGY with power-ups,\nthen make a match next to it!", Round},
    {ItemType::BillboardItem, "Make a match next to light bulbs\nto clear the BILLBOARD!", Square},
    {ItemType::SoapItem, "Make a match next to a SOAP\nto generate BUBBLES!", Round},
    {ItemType::BirdHouseItem, "Make matches next to\na BIRDHOUSE to collect birds!", Large},
    {ItemType::WallItem, "Collect cubes and explode\nthe bomb to smash the WALL!", {.itemScale = 1}},
    {ItemType::OysterItem, "Make 4 matches next to\nan OYSTER to collect a pearl!", Square},
    {ItemType::IvyBasketItem, "Make a match next to\nan IVY BASKET to spread ivy!", Square},
    {ItemType::MailboxItem, "Make a match next to\nan open MAILBOX to break it!", Square},
    {ItemType::ChainItem, "CHAIN can be only\ncleared by power-ups!", {.particleAlpha = 0}},
    {ItemType::GloveItem,
     "Collect cubes and see what\nhappens with BOXING GLOVES!",
     {.itemScale = 1.5f, .particleScale = 2.8f, .itemOffset = {0, -0.6f, 0}}},
};

}  // namespace

ItemIntroductionTutorial::ItemIntroductionTutorial(ItemIntroductionTutorialDialog& dialog, int itemType,
                                                   Action onComplete)
    : LevelTutorial(dialog, std::move(onComplete)), _itemName(ItemTypeExtensions::ToItemName(itemType)) {
    dialog.AssignBackgroundTouchAction(WhileRunning([this] { End(); }));
    for (const auto& introduction : Introductions) {
        if (introduction.itemType != itemType) continue;
        Data::Level::ItemData record;
        record.set_itemtype(itemType);
        if (itemType == ItemType::CrateItem) record.set_layercount(1);
        dialog.SetTutorialText(introduction.text);
        dialog.SetItemVisual(record, introduction.visual);
    }
}

void ItemIntroductionTutorial::OnEnded() { PrelevelBoosterService::Instance().OnItemIntroductionTutorialEnd(); }
