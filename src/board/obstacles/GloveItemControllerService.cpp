/*
 * Keeps gloves sorted by colour and fill order, and queues the ids of those waiting to go off.
 * Collecting asks for the active glove of a colour; launching goes through the queue, whose front
 * is published in NextExplodeId.
 */
#include "board/obstacles/GloveItemControllerService.h"

#include "items/obstacles/collectors/GloveItem.h"

int GloveItemControllerService::Register(GloveItem& glove) {
    _gloveItems[glove.CollectedMatchType()][glove.Order()] = &glove;
    return _gloveCounter++;
}

void GloveItemControllerService::Unregister(GloveItem& glove) {
    const auto color = _gloveItems.find(glove.CollectedMatchType());
    if (color == _gloveItems.end()) return;
    color->second.erase(glove.Order());
    // An empty colour must not stay behind: CanBeCollected tests only for the key, and
    // GetActiveItem would return null.
    if (color->second.empty()) _gloveItems.erase(color);
}

ICollectorItem* GloveItemControllerService::GetActiveItem(MatchType color) const {
    const auto gloves = _gloveItems.find(color);
    if (gloves == _gloveItems.end()) return nullptr;
    GloveItem* last = nullptr;
    // The map runs in ascending order, so the lowest available glove wins; if none is available,
    // `last` ends on the highest.
    for (const auto& [order, glove] : gloves->second) {
        last = glove;
        if (glove->IsAvailable()) break;
    }
    return last;
}

void GloveItemControllerService::EnqueueLaunch(int gloveId) {
    // A glove that asks again keeps its place in the queue.
    if (std::find(_launchQueue.begin(), _launchQueue.end(), gloveId) != _launchQueue.end()) return;
    _launchQueue.push_back(gloveId);
    NextExplodeId = _launchQueue.front();
}

void GloveItemControllerService::DequeueLaunch() {
    if (!_launchQueue.empty()) _launchQueue.pop_front();
    if (!_launchQueue.empty()) NextExplodeId = _launchQueue.front();
}

void GloveItemControllerService::Reset() {
    _gloveItems.clear();
    _launchQueue.clear();
}
