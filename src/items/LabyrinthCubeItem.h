#pragma once

#include "items/CubeItem.h"

/// The cube of labyrinth levels: earth bursts with it.
class LabyrinthCubeItem final : public CubeItem {
public:
    static void Describe(Description<LabyrinthCubeItem>& d) { d.Base<CubeItem>(); }

protected:
    void Execute(const ExecuteBy& executeBy) override;
};
