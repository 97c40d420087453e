/*
 * Describes the content base, which adds no fields to a component's.
 */
#include "app/ui/scroll/ScrollContent.h"

void ScrollContent::Describe(Description<ScrollContent>& d) { d.Base<Component>(); }
