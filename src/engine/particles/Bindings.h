#pragma once

namespace engine {

void DescribeParticles();

}  // namespace engine
