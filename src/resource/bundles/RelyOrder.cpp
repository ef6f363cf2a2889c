#include "resource/bundles/RelyOrder.h"

#include <array>
#include <cstddef>
#include <memory_resource>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/util/Debuger.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/tables/AssetBundleRelyTableManager.h"

namespace game {

namespace {

constexpr int kMaxLayers = 10;

struct Node {
    const std::string& path;
    int layer;
    bool isThere;                           // it is open already
    const std::vector<std::string>* needs;  // null without any
    std::size_t next = 0;                   // of them to be looked at
    enum { New, Open, Done } state = New;
};

void ReportCircle(const std::string& path) {
    Debuger::LogErrorFormat("{0}层数超过10层？是否是循环引用了", path);
}

}  // namespace

std::vector<std::string> TakeRelyOrder(const std::string& bundlePath) {
    auto& registry = ResLoadDataManager::Instance();
    const auto& table = AssetBundleRelyTableManager::Instance();

    // Most bundles need two or three others, for which this is enough.
    std::array<std::byte, 2048> room;
    std::pmr::monotonic_buffer_resource memory(room.data(), room.size());
    std::pmr::vector<Node> nodes(&memory);
    std::pmr::unordered_map<std::string_view, std::size_t> places(&memory);
    const auto add = [&](const std::string& path, int layer) {
        const bool isThere = registry.HasBundle(path);
        nodes.push_back({path, layer, isThere, isThere ? nullptr : table.GetAllRelyPath(path)});
    };
    add(bundlePath, 0);
    if (nodes[0].needs == nullptr) return {bundlePath};
    places[bundlePath] = 0;

    // Breadth first, so that each one is met on its shortest way.
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (nodes[i].needs == nullptr) continue;
        for (const std::string& path : *nodes[i].needs) {
            if (places.contains(path)) continue;
            if (nodes[i].layer == kMaxLayers) {
                ReportCircle(path);
                continue;
            }
            places[path] = nodes.size();
            add(path, nodes[i].layer + 1);
        }
    }

    // Depth first, so that each one comes after what it needs.
    std::vector<std::string> order;
    order.reserve(nodes.size());
    std::pmr::vector<std::size_t> stack(1, &memory);  // the first node
    while (!stack.empty()) {
        Node& node = nodes[stack.back()];
        node.state = Node::Open;
        if (node.needs == nullptr || node.next == node.needs->size()) {
            node.state = Node::Done;
            if (!node.isThere) order.push_back(node.path);
            stack.pop_back();
            continue;
        }
        const std::string& path = (*node.needs)[node.next++];
        const auto place = places.find(path);
        if (place == places.end()) continue;
        const Node& needed = nodes[place->second];
        if (needed.state == Node::Open) {
            ReportCircle(path);
            continue;
        }
        registry.SetHostRes(path, node.path);
        if (needed.state == Node::New) stack.push_back(place->second);
    }
    return order;
}

}  // namespace game
