#pragma once

// What most sources of the game include. Nothing from higher rooms: a change there would compile the whole game anew.

#include "engine/Precompiled.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/content/Picture.h"
#include "engine/draw/Models.h"
#include "engine/scene/Camera.h"
#include "engine/scene/World.h"
#include "engine/sound/Sound.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/basics/Database.h"
#include "game/foundation/basics/GameTypes.h"
