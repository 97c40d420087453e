#include "engine/core/Ref.h"

#include <vector>

uint32_t Entity::Generations[Entity::MaxSlots] = {1};  // slot 0 is never used, so an empty reference reads as null

static std::vector<uint32_t>& FreeSlots() {
    static auto* slots = new std::vector<uint32_t>();  // outlives every static entity
    return *slots;
}
static uint32_t NextSlot = 1;

Entity::Entity() {
    if (FreeSlots().empty()) {
        if (NextSlot == MaxSlots) throw std::length_error("too many objects and components");
        _slot = NextSlot++;
    } else {
        _slot = FreeSlots().back();
        FreeSlots().pop_back();
    }
    _generation = ++Generations[_slot];
}

Entity::~Entity() {
    Expire();
    FreeSlots().push_back(_slot);
}

void Entity::Expire() {
    if (IsAlive()) ++Generations[_slot];
}
