#pragma once

namespace game {

/// Describes the calls to the web services for scripts.
void DescribeWebCalls();

}  // namespace game
