#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Template.h"

class Cell;
class SpriteRenderer;

/// Lays pulsing lights over cells of the board.
class CellHighlightService final : public GamePlayScoped<CellHighlightService> {
public:
    /// Call it before the first highlights, and again after `StopAllHighlights`.
    void Initialize();
    /// They pulse for 16 seconds and end transparent. Null cells are ignored.
    void CreateHighlightObjectsAtTargetCells(const std::vector<Cell*>& cells);
    void SetSortingLayerForSprites(int layerId);
    void StopAllHighlights() { Destroy(); }
    void Destroy() override;

private:
    Template<SpriteRenderer> _highlighterTemplate;
    Ref<SceneObject> _highlightContainer;
    std::vector<Ref<SpriteRenderer>> _highlightRenderers;
    Sequence _highlightSequence;
};
