#pragma once

namespace game {

/// The one instance of a class for the whole process: made at the first read of `Instance`, exactly
/// once whatever thread comes first, and never destroyed. Its constructor may do work.
template <class T>
class Singleton {
public:
    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

    static T& Instance() {
        static T& instance = *new T;
        return instance;
    }

protected:
    Singleton() = default;
    ~Singleton() = default;
};

}  // namespace game
