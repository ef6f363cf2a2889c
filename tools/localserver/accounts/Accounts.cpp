#include "localserver/accounts/Accounts.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <ranges>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "localserver/Report.h"
#include "localserver/Text.h"
#include "localserver/accounts/SecretHash.h"

namespace game::server {

namespace {

constexpr std::size_t kMaxCharacters = 4;
constexpr std::ptrdiff_t kLongestName = 24;  // in characters, as the clients' fields count
// Ids do not fit into 32 bits, as with the servers that the client has to get along with.
constexpr std::int64_t kFirstCharacterId = 0x1'0000'0001;

bool IsName(std::string_view name) {
    const auto beginsCharacter = [](char byte) { return (byte & 0xC0) != 0x80; };
    return !name.empty() && std::ranges::count_if(name, beginsCharacter) <= kLongestName;
}

}  // namespace

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Stack, id, item, count, position)
// A field that an older file lacks takes its default.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Character, id, accountId, name, career, gender,
                                                level, scene, x, y, direction, experience, money,
                                                diamonds, boundDiamonds, skillPoints, power, stacks,
                                                lastStackId, quest, questState, questCount, pet,
                                                petLevel, seen)

std::int32_t Character::Worn(int kind) const {
    const auto found = std::ranges::find(stacks, -kind, &Stack::position);
    return found == stacks.end() ? 0 : found->item;
}

Accounts::Accounts(std::string file) : file_(std::move(file)) {
    try {
        if (std::filesystem::exists(file_)) Load();
    } catch (const nlohmann::json::exception&) {
        throw std::runtime_error(file_ +
                                 " is damaged; restore it, or delete it to start without accounts");
    }
    Save();  // fails now rather than after an hour of play
}

void Accounts::Load() {
    std::ifstream in(file_);
    if (!in) throw std::runtime_error("cannot read " + file_);
    const auto saved = nlohmann::json::parse(in);
    for (const auto& [name, account] : saved.at("accounts").items()) {
        accounts_[name] = {account.at("id"), account.at("password"), account.at("token")};
    }
    for (const Character character : saved.at("characters")) characters_[character.id] = character;
}

std::string Accounts::NameOfAccount(const std::string& typed, const std::string& password) const {
    if (accounts_.contains(typed)) return typed;
    std::vector<std::string> names;
    for (const auto& [name, account] : accounts_) {
        if (ToLower(name) == ToLower(typed)) names.push_back(name);
    }
    if (names.empty()) return typed;
    const auto fitting = std::ranges::find_if(names, [&](const std::string& name) {
        return names.size() == 1 || IsSecretOf(accounts_.at(name).passwordHash, password);
    });
    return fitting != names.end() ? *fitting : names.front();
}

Accounts::LoginResult Accounts::LogIn(const std::string& name, const std::string& password,
                                      bool isTyped) {
    if (!IsName(name) || password.empty()) return {ErrorCode::InvalidParam};
    const std::scoped_lock lock(mutex_);
    const auto [found, isNew] =
        accounts_.try_emplace(isTyped ? NameOfAccount(name, password) : name);
    Account& account = found->second;
    if (isNew) {
        account.id = static_cast<std::int32_t>(accounts_.size());
        account.passwordHash = HashSecret(password);
    } else if (!IsSecretOf(account.passwordHash, password)) {
        return {ErrorCode::PasswardError};
    }
    const auto token = static_cast<std::int32_t>(NewToken() & INT32_MAX);
    account.tokenHash = HashSecret(std::to_string(token));
    if (!TrySave() && isNew) {
        accounts_.erase(found);
        return {ErrorCode::Unknown};
    }
    return {ErrorCode::Success, account.id, token};
}

bool Accounts::IsTokenValid(std::int32_t accountId, std::int32_t token) const {
    const std::scoped_lock lock(mutex_);
    const auto accounts = accounts_ | std::views::values;
    const auto found = std::ranges::find(accounts, accountId, &Account::id);
    return found != accounts.end() && IsSecretOf((*found).tokenHash, std::to_string(token));
}

std::vector<Character> Accounts::Characters() const {
    const std::scoped_lock lock(mutex_);
    const auto all = characters_ | std::views::values;
    return {all.begin(), all.end()};
}

std::vector<Character> Accounts::CharactersOf(std::int32_t accountId) const {
    const std::scoped_lock lock(mutex_);
    std::vector<Character> characters;
    std::ranges::copy_if(characters_ | std::views::values, std::back_inserter(characters),
                         [&](const Character& one) { return one.accountId == accountId; });
    return characters;
}

std::optional<Character> Accounts::Find(std::int64_t characterId) const {
    const std::scoped_lock lock(mutex_);
    const auto found = characters_.find(characterId);
    return found == characters_.end() ? std::nullopt : std::optional(found->second);
}

ErrorCode Accounts::Create(Character& character) {
    if (!IsName(character.name)) return ErrorCode::Contains_Name_Length_Error;
    const std::scoped_lock lock(mutex_);
    const auto all = characters_ | std::views::values;
    if (std::ranges::count(all, character.name, &Character::name) > 0) return ErrorCode::Name_Exist;
    if (std::ranges::count(all, character.accountId, &Character::accountId) >=
        static_cast<std::ptrdiff_t>(kMaxCharacters)) {
        return ErrorCode::RoleTooMuch;
    }
    character.id = characters_.empty() ? kFirstCharacterId : characters_.rbegin()->first + 1;
    characters_[character.id] = character;
    if (TrySave()) return ErrorCode::Success;
    characters_.erase(std::exchange(character.id, 0));
    return ErrorCode::Unknown;
}

void Accounts::Update(const Character& character) {
    const std::scoped_lock lock(mutex_);
    if (std::exchange(characters_[character.id], character) != character) isSaved_ = false;
}

void Accounts::SaveChanges() {
    const std::scoped_lock lock(mutex_);
    if (!isSaved_) TrySave();
}

std::string Accounts::WhyNotSaved() const {
    const std::scoped_lock lock(mutex_);
    return whyNotSaved_;
}

bool Accounts::TrySave() {
    isSaved_ = false;
    try {
        Save();
        isSaved_ = true;
        whyNotSaved_.clear();
    } catch (const std::system_error& error) {
        Report::Line(error.what());
        whyNotSaved_ = error.code().message();
    }
    return isSaved_;
}

void Accounts::Save() const {
    nlohmann::json saved = {{"accounts", nlohmann::json::object()},
                            {"characters", nlohmann::json::array()}};
    for (const auto& [id, character] : characters_) saved["characters"].push_back(character);
    for (const auto& [name, account] : accounts_) {
        saved["accounts"][name] = {
            {"id", account.id}, {"password", account.passwordHash}, {"token", account.tokenHash}};
    }
    WriteWhole(file_, saved.dump(1, ' ', false, nlohmann::json::error_handler_t::replace));
}

}  // namespace game::server
