#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game::server {

/// The codes of the game's own list that this server answers with.
enum class ErrorCode : std::int32_t {
    Success = 0,
    Unknown = 1,  // the accounts cannot be saved
    Name_Exist = 5,
    PasswardError = 6,
    AccountTokenIsInvalid = 9,
    InvalidParam = 10,
    InvalidEntity = 11,
    InvalidItem = 14,
    InvalidScene = 16,
    NotEnoughLevel = 22,
    NotEnoughPower = 27,  // mana
    NotEnoughMoney = 32,
    NotEnoughDiamond = 34,
    NotLearnSkill = 45,
    StillInCD = 50,
    Not_Match_Class = 71,
    Contains_Special_Words = 81,  // in a name
    Contains_Name_Length_Error = 83,
    RoleTooMuch = 100,
    PlayerisDead = 130,
    PlayerisAlive = 131,
    daze = 168,
    CurrentStateCantMount = 188,
    Item_BagisFull = 204,
    Item_CanNotUse = 249,  // it would do nothing now
    NotInRegion = 401,     // too far away
    InvalidQuestState = 501,
};

/// As messages carry it.
constexpr std::int32_t Code(ErrorCode error) { return static_cast<std::int32_t>(error); }

constexpr std::int16_t kBagPlaces = 120;

/// Items of one kind in one place of the bag.
struct Stack {
    bool operator==(const Stack&) const = default;

    std::int64_t id = 0;  // within the character
    std::int32_t item = 0;
    std::int16_t count = 0;
    std::int16_t position = 0;  // from 1; minus the item's kind while it is worn
};

enum class QuestState : std::int16_t { HandedIn, Offered, Done, Taken };

struct Character {
    bool operator==(const Character&) const = default;
    /// The item of that kind that it wears, or 0.
    std::int32_t Worn(int kind) const;

    std::int64_t id = 0;
    std::int32_t accountId = 0;
    std::string name;
    std::int16_t career = 0;
    std::int16_t gender = 0;
    std::int16_t level = 1;
    std::int16_t scene = 0;
    std::int16_t x = 0;  // in cells
    std::int16_t y = 0;
    std::int16_t direction = 0;   // in steps of 10 degrees
    std::int64_t experience = 0;  // within the level
    std::int32_t money = 25;
    std::int32_t diamonds = 0;
    std::int32_t boundDiamonds = 0;
    std::int32_t skillPoints = 0;
    std::int32_t power = 120;
    std::vector<Stack> stacks;
    std::int64_t lastStackId = 0;
    std::int16_t quest = 0;  // 0 until it has first entered the game
    QuestState questState = QuestState::HandedIn;
    std::int32_t questCount = 0;
    std::int32_t pet = 0, petLevel = 0;
    std::map<std::string, std::int64_t> seen;  // bit fields, by the attribute that carries each
};

/// All accounts and their characters, kept in one file. Of passwords and tokens only salted hashes
/// are kept. Any thread.
class Accounts {
public:
    /// Throws std::runtime_error, naming the file, when it is damaged or cannot be written.
    explicit Accounts(std::string file);

    struct LoginResult {
        ErrorCode error = ErrorCode::Success;
        std::int32_t accountId = 0;
        std::int32_t token = 0;  // lets the client into the game server, until the next login
    };
    /// The first login under a name makes the account. A typed name also finds an account that
    /// differs only in the case of A to Z, since phones' keyboards begin with a capital.
    LoginResult LogIn(const std::string& name, const std::string& password, bool isTyped);
    bool IsTokenValid(std::int32_t accountId, std::int32_t token) const;

    std::vector<Character> Characters() const;
    std::vector<Character> CharactersOf(std::int32_t accountId) const;
    std::optional<Character> Find(std::int64_t characterId) const;
    /// Gives the character its id.
    ErrorCode Create(Character& character);
    /// Takes the new state over; `SaveChanges` brings it to the disk.
    void Update(const Character& character);
    /// Writes what has changed since the file was last written, if anything has.
    void SaveChanges();
    /// What kept the last attempt from it, in words for players. Empty when it succeeded.
    std::string WhyNotSaved() const;

private:
    struct Account {
        std::int32_t id = 0;
        std::string passwordHash;
        std::string tokenHash;
    };

    /// The name itself, unless only accounts with the same letters in another case are there: then
    /// that of the one with the password, or else of any.
    std::string NameOfAccount(const std::string& typed, const std::string& password) const;
    void Load();
    void Save() const;
    /// Reports a failure and returns false; then all of it is still to be saved.
    bool TrySave();

    const std::string file_;
    mutable std::mutex mutex_;                 // guards all below and the file
    std::map<std::string, Account> accounts_;  // by name
    std::map<std::int64_t, Character> characters_;
    bool isSaved_ = true;  // whether the file has all of it
    std::string whyNotSaved_;
};

}  // namespace game::server
