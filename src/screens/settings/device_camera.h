#pragma once

#include "engine/device/answer.h"
#include "engine/device/pixels.h"
#include "engine/scene/service.h"

// The engine calls two classes Camera: the device's, and the one that looks at the game's world.
// Under a name of its own the first can stand in one program with the other.
#define Camera DeviceCamera
#include "engine/device/camera.h"
#undef Camera
