#pragma once

#include <deque>
#include <string>

#include "localserver/Arguments.h"
#include "localserver/Features.h"

namespace game::server {

/// The orders with which tests look into the world, and stop it.
class Inspection {
public:
    explicit Inspection(const Services& services);

private:
    struct Entry {
        double time;
        std::string text;  // name and fields
    };

    std::string Near() const;
    std::string Cells(Arguments words) const;
    std::string Journal(const std::string& name);

    const World& world_;
    Simulation& sim_;
    std::deque<Entry> journal_;  // the clients' latest messages
};

}  // namespace game::server
