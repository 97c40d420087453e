#pragma once

#include "board/obstacles/PerMoveController.h"

class FlowerItem;

/// Closes open flowers after each move, but not those that this move has opened.
class FlowerItemControllerService final : public PerMoveController<FlowerItem>,
                                          public GamePlayScoped<FlowerItemControllerService> {
public:
    FlowerItemControllerService() : PerMoveController(ItemControllerServiceManager::FlowerItemControllerServiceOrder) {}

protected:
    void Act() override;
};
