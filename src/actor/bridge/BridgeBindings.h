#pragma once

namespace game {

void DescribeHotfixBridge();

}  // namespace game
