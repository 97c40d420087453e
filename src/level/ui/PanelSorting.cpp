/*
 * Assigns a layer to every Sortable below a root, and in Lift also shifts their orders. Masks with
 * a range store separate back and front values.
 */
#include "level/ui/PanelSorting.h"

#include "engine/render/SpriteRenderer.h"

void PanelSorting::SetLayer(SceneObject& root, int layerId, Inactive inactive) {
    for (Sortable* const part : root.GetComponentsBelow<Sortable>(inactive)) {
        part->SetLayerId(layerId);
        // Without this a ranged mask would keep masking its old layer.
        if (auto* const mask = dynamic_cast<SpriteMask*>(part); mask && mask->HasRange()) {
            mask->SetBackLayerId(layerId);
            mask->SetFrontLayerId(layerId);
        }
    }
}

void PanelSorting::Lift(SceneObject& root, int layerId, int orderOffset) {
    SetLayer(root, layerId, Inactive::Include);
    for (Sortable* const part : root.GetComponentsBelow<Sortable>(Inactive::Include)) {
        part->ShiftOrder(orderOffset);
        if (auto* const mask = dynamic_cast<SpriteMask*>(part); mask && mask->HasRange()) {
            // Adds to the present value: 5 lifted by 100 becomes 105, and lifting again gives 205.
            mask->SetBackOrder(mask->BackOrder() + orderOffset);
            mask->SetFrontOrder(mask->FrontOrder() + orderOffset);
        }
    }
}
