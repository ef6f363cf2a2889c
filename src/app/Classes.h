#pragma once

#include <string>

namespace game {

/// Describes every class that templates, scripts and calls by name can reach. Each layer adds its
/// line.
void DescribeClasses();

/// All of them with their members, for people who write scripts: Markdown, one line per member.
std::string ClassList();

}  // namespace game
