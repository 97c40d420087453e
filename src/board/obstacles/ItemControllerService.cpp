/*
 * Keeps the services sorted by update order as they register, so updates and resets simply walk
 * the list.
 */
#include "board/obstacles/ItemControllerService.h"

#include "board/Level.h"

void ItemControllerService::RegisterWithGameManager() {
    Level::Instance().GameManager->RegisterItemControllerService(*this);
}

void ItemControllerServiceManager::RegisterService(ItemControllerService& service) {
    const auto byOrder = [](const ItemControllerService* a, const ItemControllerService* b) {
        return a->GetUpdateOrder() < b->GetUpdateOrder();
    };
    // Services with equal orders stay in registration sequence. With orders 1, 4 and 9 present, a
    // 5 goes in before the 9.
    _registeredServices.insert(
        std::upper_bound(_registeredServices.begin(), _registeredServices.end(), &service, byOrder), &service);
}

void ItemControllerServiceManager::Update() {
    for (size_t i = 0; i < _registeredServices.size(); ++i) _registeredServices[i]->Update();
}

void ItemControllerServiceManager::Reset() {
    for (size_t i = 0; i < _registeredServices.size(); ++i) _registeredServices[i]->Reset();
}
