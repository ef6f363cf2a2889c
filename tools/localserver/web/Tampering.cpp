#include "localserver/web/Tampering.h"

#include <httplib.h>

#include <algorithm>
#include <chrono>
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
    } else if (what == "body") {
        orders.text = value;
    } else if (what == "status") {
        orders.status = std::stoi(value);
    } else if (what == "delay") {
        orders.delaySeconds = std::stod(value);
    } else if (what == "hold") {
        orders.isHeld = true;
    } else if (what == "cut") {
        orders.body = Body::Cut;
    } else if (what == "stall") {
        orders.body = Body::Stalled;
    } else if (what == "endless") {
        orders.body = Body::Endless;
    } else if (what == "norange") {
        orders.ignoresRange = true;
    } else if (what == "once") {
        orders.isOnce = true;
    } else if (what == "corrupt") {
        orders.isCorrupt = true;
    } else {
        throw std::runtime_error("the web service cannot " + what);
    }
}

void Tampering::Apply(const httplib::Request& request, httplib::Response& response) {
    const std::string& path = request.path;
    std::vector<Orders> all;
    {
        const std::scoped_lock lock(mutex_);
        for (auto& [part, orders] : orders_) {
            if (path.find(part) == std::string::npos) continue;
            if (!orders.isOnce || orders.spent.insert(request.method + path).second)
                all.push_back(orders);
        }
    }
    for (const Orders& orders : all) {
        if (!orders.members.empty()) {
            auto answer = nlohmann::ordered_json::parse(response.body);
            answer.merge_patch(nlohmann::ordered_json::parse(orders.members));
            response.body = answer.dump();
        }
        if (!orders.text.empty()) response.body = orders.text;
        if (orders.status != 0) response.status = orders.status;
        if (orders.isCorrupt) {
            for (std::size_t i = response.body.size() / 2; i < response.body.size(); i += 100) {
                response.body[i] ^= 0x55;
            }
        }
        if (orders.isHeld || orders.delaySeconds > 0) Hold(path, orders);
        // The library cuts the body to the range after this call.
        if (orders.ignoresRange) const_cast<httplib::Request&>(request).ranges.clear();
        if (orders.body != Body::Whole && !response.body.empty())
            Spoil(path, orders.body, response);
    }
}

void Tampering::Spoil(const std::string& path, Body how, httplib::Response& response) {
    constexpr char kType[] = "application/octet-stream";
    const std::string body = std::exchange(response.body, {});
    response.headers.erase("Content-Type");
    if (how == Body::Endless) {
        std::string piece = body;
        piece.resize(std::max<std::size_t>(piece.size(), 1 << 16), ' ');
        response.set_chunked_content_provider(kType, [piece](std::size_t, httplib::DataSink& sink) {
            return sink.write(piece.data(), piece.size());
        });
        return;
    }
    response.set_content_provider(
        body.size(), kType,
        [this, path, how, body](std::size_t offset, std::size_t length, httplib::DataSink& sink) {
            sink.write(body.data() + offset, length / 2);
            if (how == Body::Stalled) Stall(path, [&sink] { return sink.is_writable(); });
            return false;
        });
}

void Tampering::Stall(const std::string& path, const std::function<bool()>& isConnected) {
    std::unique_lock lock(mutex_);
    if (isOver_) return;
    const int number = ++lastHeld_;
    held_[number].path = path;
    const std::future<void> released = held_[number].released.get_future();
    lock.unlock();
    while (released.wait_for(std::chrono::milliseconds(10)) != std::future_status::ready &&
           isConnected()) {
    }
    lock.lock();
    held_.erase(number);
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
