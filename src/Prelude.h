#pragma once
// Precompiled and forced into every file above the engine: what most of them use.

#include "engine/Prelude.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/util/Format.h"
