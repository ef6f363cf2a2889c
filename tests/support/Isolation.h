#pragma once

/// Runs the selected tests, each in a process of its own and several at once, and returns the exit
/// code. The client is made of singletons that live as long as the process, so this is what keeps
/// tests independent of their order. A single test runs without a fork, which suits a debugger.
///
/// The caller has started no thread, and owns no file that its end would delete.
int RunTestsIsolated();
