#include "localserver/web/Tampering.h"

#include <httplib.h>

#include <nlohmann/json.hpp>
#include <stdexcept>
#include <utility>
#include <vector>

namespace game::server {

void Tampering::Change(const std::string& pathPart, const std::string& what,
                       const std::string& value) {
    if (what == "normal") {
        {
            const std::scoped_lock lock(mutex_);
            orders_.erase(pathPart);
        }
        return Release(pathPart);
    }
    const std::scoped_lock lock(mutex_);
    Orders& orders = orders_[pathPart];
    if (what == "answer") {
        orders.members = nlohmann::ordered_json::parse(value).dump();
    } else if (what == "status") {
        orders.status = std::stoi(value);
    } else if (what == "delay") {
        orders.delaySeconds = std::stod(value);
    } else if (what == "hold") {
        orders.isHeld = true;
    } else if (what == "cut") {
        orders.isCut = true;
    } else if (what == "corrupt") {
        orders.isCorrupt = true;
    } else {
        throw std::runtime_error("the web service cannot " + what);
    }
}

void Tampering::Apply(const std::string& path, httplib::Response& response) {
    std::vector<Orders> all;
    {
        const std::scoped_lock lock(mutex_);
        for (const auto& [part, orders] : orders_) {
            if (path.find(part) != std::string::npos) all.push_back(orders);
        }
    }
    for (const Orders& orders : all) {
        if (!orders.members.empty()) {
            auto answer = nlohmann::ordered_json::parse(response.body);
            answer.merge_patch(nlohmann::ordered_json::parse(orders.members));
            response.body = answer.dump();
        }
        if (orders.status != 0) response.status = orders.status;
        if (orders.isCorrupt) {
            for (std::size_t i = response.body.size() / 2; i < response.body.size(); i += 100) {
                response.body[i] ^= 0x55;
            }
        }
        if (orders.isHeld || orders.delaySeconds > 0) Hold(path, orders);
        if (orders.isCut && !response.body.empty()) {
            const std::string body = std::move(response.body);
            response.body.clear();
            response.set_content_provider(
                body.size(), "application/octet-stream",
                [body](std::size_t offset, std::size_t length, httplib::DataSink& sink) {
                    sink.write(body.data() + offset, length / 2);
                    return false;
                });
        }
    }
}

void Tampering::Hold(const std::string& path, const Orders& orders) {
    std::future<void> released;
    {
        const std::scoped_lock lock(mutex_);
        if (isOver_) return;
        Held& held = held_[++lastHeld_];
        held.path = path;
        released = held.released.get_future();
        if (!orders.isHeld) {
            poller_.Post([this, number = lastHeld_, seconds = orders.delaySeconds] {
                clock_.After(seconds, [this, number] {
                    const std::scoped_lock inner(mutex_);
                    const auto found = held_.find(number);
                    if (found == held_.end()) return;
                    found->second.released.set_value();
                    held_.erase(found);
                });
            });
        }
    }
    released.wait();
}

void Tampering::Release(const std::string& pathPart) {
    const std::scoped_lock lock(mutex_);
    for (auto one = held_.begin(); one != held_.end();) {
        if (one->second.path.find(pathPart) == std::string::npos) {
            ++one;
            continue;
        }
        one->second.released.set_value();
        one = held_.erase(one);
    }
}

void Tampering::End() {
    {
        const std::scoped_lock lock(mutex_);
        isOver_ = true;
    }
    Release("");
}

std::size_t Tampering::HeldCount() const {
    const std::scoped_lock lock(mutex_);
    return held_.size();
}

}  // namespace game::server
