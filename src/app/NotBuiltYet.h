#pragma once

/// Marks a call into a part of the game that does not exist yet: the real class under its real name, which behaves as
/// if that feature had nothing to do. Whoever builds the part removes the mark.
#define NOT_BUILT_YET(whatIsMissing) static_assert(true, whatIsMissing)
