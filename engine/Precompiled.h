#pragma once

// What nearly every source file needs and what takes longest to compile.

#include <algorithm>
#include <array>
#include <coroutine>
#include <functional>
#include <glm/glm.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>
