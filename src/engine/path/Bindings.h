#pragma once

namespace engine {

void DescribePaths();

}  // namespace engine
