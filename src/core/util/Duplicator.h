#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace game {

enum class DuplicationStrategyType { InstantGeneration = 0, SmoothGeneration = 1 };

/// Makes a number of objects, all at once or one per call, so that the work can be spread over
/// frames. `T` is a handle or pointer; a generator that gives an empty one has failed.
template <class T>
class DuplicatorBase {
public:
    using Generator = std::function<T()>;

    /// Null for an unknown strategy.
    static std::unique_ptr<DuplicatorBase> create(DuplicationStrategyType duplicationStrategy,
                                                  int quantity, Generator generator);
    virtual ~DuplicatorBase() = default;

    virtual bool operation() = 0;

    const std::vector<T>& Instances() const { return instances_; }
    bool IsFinished() const { return static_cast<int>(instances_.size()) == targetQuantity_; }
    /// Forgets the objects, which live on.
    void clear() { instances_.clear(); }

protected:
    DuplicatorBase(int quantity, Generator generator)
        : targetQuantity_(quantity), generator_(std::move(generator)) {}

    bool HasAll() const { return static_cast<int>(instances_.size()) >= targetQuantity_; }
    bool MakeOne() {
        T made = generator_();
        if (!made) return false;
        instances_.push_back(std::move(made));
        return true;
    }

private:
    int targetQuantity_;
    Generator generator_;
    std::vector<T> instances_;
};

template <class T>
class InstantDuplicator final : public DuplicatorBase<T> {
public:
    using typename DuplicatorBase<T>::Generator;
    InstantDuplicator(int quantity, Generator generator)
        : DuplicatorBase<T>(quantity, std::move(generator)) {}

    /// Makes all that are missing. False when the generator failed; what was made stays.
    bool operation() override {
        while (!this->HasAll()) {
            if (!this->MakeOne()) return false;
        }
        return true;
    }
};

template <class T>
class SmoothDuplicator final : public DuplicatorBase<T> {
public:
    using typename DuplicatorBase<T>::Generator;
    SmoothDuplicator(int quantity, Generator generator)
        : DuplicatorBase<T>(quantity, std::move(generator)) {}

    /// Makes the next one. False when the generator failed or none is missing.
    bool operation() override { return !this->HasAll() && this->MakeOne(); }
};

template <class T>
std::unique_ptr<DuplicatorBase<T>> DuplicatorBase<T>::create(
    DuplicationStrategyType duplicationStrategy, int quantity, Generator generator) {
    switch (duplicationStrategy) {
        case DuplicationStrategyType::InstantGeneration:
            return std::make_unique<InstantDuplicator<T>>(quantity, std::move(generator));
        case DuplicationStrategyType::SmoothGeneration:
            return std::make_unique<SmoothDuplicator<T>>(quantity, std::move(generator));
    }
    return nullptr;
}

}  // namespace game
