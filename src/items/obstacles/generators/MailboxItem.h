#pragma once

#include "items/ItemBase.h"

class Animator;

/// Opens and closes with every move. Closed it takes only hammers and the like.
class MailboxItem final : public ItemBase {
public:
    static void Describe(Description<MailboxItem>& d);
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;

    bool IsOpen() const { return _isOpen; }
    /// After each valid move.
    void FlipOpenState();

protected:
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;

private:
    void PlayFlipAnimation(bool instant);

    Ref<Animator> _animator;
    bool _isOpen = false;
};
