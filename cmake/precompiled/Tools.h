#pragma once

#include "Standard.h"

#include <nlohmann/json.hpp>
