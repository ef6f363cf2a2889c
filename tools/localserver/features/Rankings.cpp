#include "localserver/features/Rankings.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <nlohmann/json.hpp>

#include "localserver/ContentFile.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr std::int16_t kByLevel = 1;
constexpr std::size_t kEntriesPerPart = 100;
constexpr std::int64_t kFirstHeroId = 1'000'000'000;  // beyond those of characters

}  // namespace

Rankings::Rankings(const Services& services)
    : accounts_(services.accounts), scenes_(services.scenes) {
    services.router.On<MsgGetWorldChartRequest>(
        Stage::Playing, [this](Connection& connection, const auto& request) {
            Answer(connection, request.charttype);
        });

    const std::string file = services.contentFolder + "/rankings.json";
    if (std::filesystem::exists(file)) {
        ReadContent(file, [this](const nlohmann::json& content) { Read(content); });
    }
}

void Rankings::Read(const nlohmann::json& content) {
    const auto add = [this](std::string name, std::string deed, int level, int career) {
        heroes_.push_back(
            {kFirstHeroId + std::ssize(heroes_), std::move(name), std::move(deed), level, career});
    };
    for (const auto& hero : content.at("heroes")) {
        add(hero.at("name"), hero.at("deed"), hero.at("level"), hero.at("career"));
    }
    const auto pick = [&](const char* list, int number) -> std::string {
        const auto& words = content.at(list);
        return words.at(static_cast<std::size_t>(number) % std::max<std::size_t>(words.size(), 1));
    };
    // The lists' lengths share no factor, so no name comes twice.
    const int highest = heroes_.empty() ? 30 : heroes_.back().level - 1;
    length_ = content.at("length");
    const int missing = static_cast<int>(length_) - static_cast<int>(heroes_.size());
    for (int i = 0; i < missing; ++i) {
        add(pick("givenNames", i) + " " + pick("familyNames", 7 * i + 3), pick("deeds", i),
            highest - (highest - 1) * i / missing, 1 + (i + i / 4) % 3);
    }
}

std::vector<Rankings::Hero> Rankings::Ranked(const Character& own) const {
    std::vector<Hero> ranked = heroes_;
    for (const Character& saved : accounts_.Characters()) {
        const Character& one = saved.id == own.id ? own : saved;
        ranked.push_back({one.id, one.name, "", one.level, one.career});
    }
    std::ranges::stable_sort(ranked, std::greater(), &Hero::level);
    ranked.resize(std::min(ranked.size(), length_));
    return ranked;
}

void Rankings::Answer(Connection& connection, std::int16_t type) const {
    const Character& own = scenes_.PlayerOf(connection).character;
    const std::vector<Hero> ranked = type == kByLevel ? Ranked(own) : std::vector<Hero>();
    MsgGetWorldChartNotify part{.charttype = type, .version = 1};
    part.length = static_cast<std::int16_t>(ranked.size());
    const auto self = std::ranges::find(ranked, own.id, &Hero::id);
    if (self != ranked.end()) part.selfrank = static_cast<std::int16_t>(self - ranked.begin() + 1);
    std::size_t next = 0;
    do {
        ++part.posttimes;
        part.charts.clear();
        for (; next < ranked.size() && part.charts.size() < kEntriesPerPart; ++next) {
            const Hero& hero = ranked[next];
            part.charts.push_back({.id = hero.id,
                                   .nums = {{1, static_cast<std::int64_t>(next + 1)},
                                            {2, hero.level},
                                            {3, hero.career}},
                                   .strs = {{1, hero.name}, {2, hero.deed}}});
        }
        connection.Send(part);
    } while (next < ranked.size());
}

}  // namespace game::server
