#pragma once

// Precompiled header with everything that most source files of the game include. Don't add headers of higher modules,
// because every change to them would recompile the whole game.

#include "engine/Precompiled.h"
#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Registration.h"
#include "engine/content/Content.h"
#include "engine/content/Picture.h"
#include "engine/device/Input.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Models.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Camera.h"
#include "engine/sound/Sound.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/basics/Database.h"
#include "game/foundation/basics/GameTypes.h"
#include "game/foundation/saves/Currency.h"
#include "game/foundation/saves/InsertionOrderedMap.h"
#include "game/foundation/saves/ProgressManager.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/windows/GameWindow.h"
