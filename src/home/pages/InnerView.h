#pragma once

#include "engine/core/SceneObject.h"

/// A view that a page swaps inside itself. Hidden until it is shown.
class InnerView : public Component {
public:
    static void Describe(Description<InnerView>&) {}
    virtual void Initialize() = 0;
    void Show(bool show) {
        if (std::exchange(_currentShownState, show) != show) ShowInternal(show);
    }

protected:
    virtual void ShowInternal(bool show) { Object()->SetActive(show); }

private:
    bool _currentShownState = false;
};
