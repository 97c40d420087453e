#pragma once

#include "../src/Prelude.h"

#include <gtest/gtest.h>
