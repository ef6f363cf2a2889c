/*
 * Lets hot-update classes serve as sort orders. Sorted makes an object of the named class through
 * the domain, and the adaptor that RegisterAdaptor has registered turns a C++ Compare call into a
 * call of the script's "Compare". RegisterAdaptor must therefore run before Sorted.
 */
#include "script/hotfix/IComparer.h"

#include "engine/base/Sort.h"
#include "script/hotfix/HotfixBase.h"
#include "script/lua/ScriptCalls.h"

namespace game {

using engine::Value;

namespace {

class IComparerCompAdaptor final : public IComparer {
public:
    explicit IComparerCompAdaptor(HotfixObject instance) : instance_(std::move(instance)) {}

    int Compare(const Value& x, const Value& y) override { return compare_(instance_, x, y); }

private:
    HotfixObject instance_;
    HotfixMethod<int(Value, Value)> compare_{"Compare"};
};

}  // namespace

void IComparer::RegisterAdaptor() {
    HotfixDomain::RegisterAdaptor("IComparer", [](const HotfixObject& instance) {
        return std::make_unique<IComparerCompAdaptor>(instance);
    });
}

std::vector<Value> IComparer::Sorted(std::vector<Value> items, const std::string& className) {
    const std::shared_ptr<HotfixDomain> domain = HotfixBase::Instance().appDomain();
    if (!domain) throw engine::LuaError("there is no hot-update module");
    const auto comparer = domain->CreateAs<IComparer>(className);
    // Below 0 means earlier: a script that answers x - y gives -2 for 3 and 5, so 3 goes first.
    engine::MergeSort(std::span(items),
                      [&](const Value& x, const Value& y) { return comparer->Compare(x, y) < 0; });
    return items;
}

}  // namespace game
