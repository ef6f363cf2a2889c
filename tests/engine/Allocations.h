#pragma once

/// How often the whole program has asked for memory so far.
int Allocations();
