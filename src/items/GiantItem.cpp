/*
 * Makes a new GiantItemFall for this item and hands over ownership.
 */
#include "items/GiantItem.h"

std::unique_ptr<::ItemFall> GiantItem::MakeItemFall() { return std::make_unique<GiantItemFall>(*this); }
