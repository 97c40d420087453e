#include "tutorials/level/CellHighlightService.h"

#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/grid/Grid.h"

static constexpr float PulseAlpha = 0.5f, PulseDuration = 0.4f;
static constexpr int PulseLoops = 40;

void CellHighlightService::Initialize() {
    _highlighterTemplate = ResourcesService::Instance().GetTemplate<SpriteRenderer>("ItemEffects/CellHighlight");
    if (!_highlightContainer)
        _highlightContainer = CreateObject("Highlight Container", Level::Instance().Grid->Container.Get());
    _highlightRenderers.clear();
}

void CellHighlightService::CreateHighlightObjectsAtTargetCells(const std::vector<Cell*>& cells) {
    _highlightSequence.Kill();
    _highlightSequence = Sequence(_highlightContainer.Get());
    for (const Cell* const cell : cells) {
        if (!cell) continue;
        const Ref<SpriteRenderer> highlight = Instantiate(_highlighterTemplate, _highlightContainer.Get());
        highlight->Object()->SetLocalPosition(cell->FixedPosition);
        highlight->SetAlpha(0);
        _highlightRenderers.push_back(highlight);
        _highlightSequence.Insert(0, FadeTo(highlight, PulseAlpha, PulseDuration).SetLoops(PulseLoops, Loop::Yoyo));
    }
}

void CellHighlightService::SetSortingLayerForSprites(int layerId) {
    for (const Ref<SpriteRenderer>& highlight : _highlightRenderers) highlight->SetLayerId(layerId);
}

void CellHighlightService::Destroy() {
    _highlightSequence.Kill();
    if (_highlightContainer) ::Destroy(_highlightContainer.Get());
    _highlightRenderers.clear();
}
