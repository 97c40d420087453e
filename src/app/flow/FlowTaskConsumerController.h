#pragma once

/// Decides when a lane may start a task.
class FlowTaskConsumerController {
public:
    virtual ~FlowTaskConsumerController() = default;
    virtual bool IsConsumable() const { return true; }
};

/// Allows tasks only while the home scene shows its episode page.
class MainSceneFlowTaskConsumerController final : public FlowTaskConsumerController {
public:
    bool IsConsumable() const override;
};
