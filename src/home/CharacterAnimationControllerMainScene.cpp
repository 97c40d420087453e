#include "home/CharacterAnimationControllerMainScene.h"

REGISTER_COMPONENT(CharacterAnimationControllerMainScene);
