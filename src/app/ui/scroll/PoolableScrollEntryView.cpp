/*
 * Describes the rectangle from which a row's height is read.
 */
#include "app/ui/scroll/PoolableScrollEntryView.h"

void PoolableScrollEntryViewBase::Describe(Description<PoolableScrollEntryViewBase>& d) { FIELD(RectTransform); }
