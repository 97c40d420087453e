#pragma once

#include <string>

class SceneObject;

/// Every sprite that is drawn of an object, in words: a line each with its picture, corners, colour and order.
std::string Looks(const SceneObject& object);
