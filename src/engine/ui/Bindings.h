#pragma once

namespace engine {

/// Describes the widgets for templates and scripts.
void DescribeWidgets();

}  // namespace engine
