#pragma once

/// For `Description::UpdateOrder`; every other component has 0.
class ExecutionOrderConstants {
public:
    static constexpr int InputController = -1;
    static constexpr int GameManager = 1;
};
