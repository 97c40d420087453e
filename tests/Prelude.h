#pragma once

#include "engine/Prelude.h"

#include <gtest/gtest.h>
