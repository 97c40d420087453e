#pragma once

#include "engine/core/Event.h"

/// What a row shows. Owners call `DestroyData` to take the row out of its list; subclasses take over new values and
/// then call `UpdateData`.
class PoolableScrollEntryData {
public:
    virtual ~PoolableScrollEntryData() = default;

    Event<> OnDataUpdate, OnDataDestroy;
    virtual void UpdateData() { OnDataUpdate.Raise(); }
    virtual void DestroyData() { OnDataDestroy.Raise(); }
};
