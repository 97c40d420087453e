#pragma once
// Force-included in every source file of the game: the headers that nearly all of them use.

#include <algorithm>
#include <array>
#include <cassert>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Template.h"
#include "engine/core/Application.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
