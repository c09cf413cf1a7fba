#pragma once

#include <gtest/gtest.h>

#include "game/Precompiled.h"
