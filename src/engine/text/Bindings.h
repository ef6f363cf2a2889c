#pragma once

namespace engine {

/// What scripts and templates reach of fonts and their settings.
void DescribeText();

}  // namespace engine
