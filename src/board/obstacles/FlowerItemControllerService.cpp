/*
 * Closes each registered flower whose layer count is not 2; the newly-opened flag spares a flower
 * once and is cleared in doing so.
 */
#include "board/obstacles/FlowerItemControllerService.h"

#include "items/obstacles/layered/FlowerItem.h"

void FlowerItemControllerService::Act() {
    for (const Ref<FlowerItem>& flower : Items()) {
        if (!flower) continue;
        if (flower->IsNewlyOpenedByMove)
            flower->IsNewlyOpenedByMove = false;
        else if (flower->LayerCount() != 2)
            flower->PlayCloseAnimation();
    }
}
