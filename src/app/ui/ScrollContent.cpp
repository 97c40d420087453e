/*
 * Describes scroll content with nothing beyond what `Component` describes.
 */
#include "app/ui/ScrollContent.h"

void ScrollContent::Describe(Description<ScrollContent>& d) { d.Base<Component>(); }
