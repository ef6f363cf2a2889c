#pragma once

namespace game {

/// The screens of the login, notices, and the small windows that come with the client.
void DescribeScreens();

}  // namespace game
