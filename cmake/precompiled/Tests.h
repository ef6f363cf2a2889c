#pragma once

#include "Client.h"

#include <gtest/gtest.h>
