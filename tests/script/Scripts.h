#pragma once

// What tests of the script layer work with: a package, and the means to run scripts.
#include "tests/resource/Package.h"
#include "tests/support/Scripts.h"
