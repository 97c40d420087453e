/*
 * Passes the bytes on to the engine's `Md5` unchanged.
 */
#pragma once

#include "engine/util/Encoding.h"

class MD5Utils {
public:
    static std::string Md5Sum(std::string_view bytes) { return Md5(bytes); }
};
