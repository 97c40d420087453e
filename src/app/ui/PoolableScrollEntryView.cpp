/*
 * Exposes the row view's `RectTransform` field to its component description.
 */
#include "app/ui/PoolableScrollEntryView.h"

void PoolableScrollEntryViewBase::Describe(Description<PoolableScrollEntryViewBase>& d) {
    d.Field("RectTransform", &PoolableScrollEntryViewBase::RectTransform);
}
