/*
 * Keeps typed values under text keys in memory and mirrors them in one tab-separated text file.
 * Setters and deletions alter the entries and note the time of the first unsaved change; about a
 * second later the frame call turns all entries into text and hands that to a worker thread. An
 * explicit save waits for the worker and then writes on the calling thread. The entries have no
 * lock, so the worker gets a finished text and does not touch them.
 */
#include "engine/system/Preferences.h"

#include <fmt/format.h>

#include <atomic>
#include <exception>
#include <filesystem>
#include <map>
#include <optional>
#include <system_error>
#include <thread>
#include <utility>
#include <variant>

#include "engine/base/Lockstep.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Value.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

using Entry = std::variant<int, float, std::string>;
using Entries = std::map<std::string, Entry, std::less<>>;

constexpr float kSecondsTogether = 1;  // from the first change to the write

// An empty `file` means that no folder has been opened yet, and both ways of writing then do
// nothing.
struct Store {
    std::string file;
    Entries entries;
    // Later changes leave this time alone, so a steady stream of changes cannot put off the write
    // for ever.
    std::optional<float> changedAt;  // the first change since the last write began
};

Store& TheStore() {
    // Allocated and not freed, so that it can still be used while static objects are being
    // destroyed.
    static Store& store = *new Store;
    return store;
}

// The file has a line per entry: its kind, its key and its value with tabs between them.

std::string Escaped(std::string_view text) {
    // The backslash is escaped as well, or a text that holds a backslash and a "t" would come back
    // as a tab.
    std::string escaped;
    for (const char c : text) {
        if (c == '\\')
            escaped += "\\\\";
        else if (c == '\t')
            escaped += "\\t";
        else if (c == '\n')
            escaped += "\\n";
        else
            escaped += c;
    }
    return escaped;
}

std::string Unescaped(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A lone backslash at the very end has nothing to escape and stays as it is.
        if (text[i] != '\\' || i + 1 == text.size()) {
            plain += text[i];
            continue;
        }
        const char c = text[++i];
        // Any other escaped character stands for itself, which also turns a double backslash into
        // one.
        plain += c == 't' ? '\t' : c == 'n' ? '\n' : c;
    }
    return plain;
}

std::string FileText(const Entries& entries) {
    std::string text;
    for (const auto& [key, entry] : entries) {
        const std::string name = Escaped(key);
        if (const int* number = std::get_if<int>(&entry)) {
            text += fmt::format("int\t{}\t{}\n", name, *number);
        } else if (const float* real = std::get_if<float>(&entry)) {
            // Without a precision, fmt writes the shortest digits that give the same float again,
            // so 0.1f is kept as "0.1".
            text += fmt::format("float\t{}\t{}\n", name, *real);
        } else {
            text += fmt::format("text\t{}\t{}\n", name, Escaped(std::get<std::string>(entry)));
        }
    }
    return text;
}

// Empty for an unknown kind or a number that does not parse; the caller then counts the line as
// damaged.
std::optional<Entry> ReadEntry(std::string_view kind, std::string_view value) {
    if (kind == "text") return Unescaped(value);
    if (kind == "int") return ParseInt(value);
    if (kind == "float") return ParseFloat(value);
    return std::nullopt;
}

/// False when a line makes no sense; the others are taken all the same.
bool ReadFileText(std::string_view text, Entries& entries) {
    bool isWhole = true;
    while (!text.empty()) {
        const std::size_t end = text.find('\n');
        // `FileText` ends each line with a newline, so a last line without one may have lost part
        // of its value, and 123 could pass for 12. It is dropped.
        if (end == std::string_view::npos) return false;  // cut short
        const std::string_view line = text.substr(0, end);
        text.remove_prefix(end + 1);

        // `find` gives npos when there is no tab, and npos + 1 wraps to 0, so 0 means "not found"
        // below. In "int, tab, volume, tab, 7" the key starts at 4 and the value at 11; the key's
        // length is 11 - 1 - 4 = 6.
        const std::size_t key = line.find('\t') + 1;
        const std::size_t value = line.find('\t', key) + 1;
        std::optional<Entry> entry;
        if (key != 0 && value != 0) entry = ReadEntry(line.substr(0, key - 1), line.substr(value));
        if (entry) {
            // When a key occurs twice, the later line wins.
            entries[Unescaped(line.substr(key, value - 1 - key))] = std::move(*entry);
        } else {
            isWhole = false;
        }
    }
    return isWhole;
}

/// Writes the file, on a thread or at once, but never twice at the same time: an older text would
/// land on a newer one.
class Writer final : public Lockstep {
public:
    bool IsBusy() const { return isBusy_; }
    /// Whether the last write has failed, and its text is still to be written.
    bool HasFailed() const { return hasFailed_; }

    void Start(const Store& store) {
        // Joins the thread of the previous write: assigning to a `std::thread` that is still
        // joinable ends the program.
        Settle();
        isBusy_ = true;
        // The text is made here, on the calling thread, so later changes to the entries cannot mix
        // with the write.
        const auto write = [this, file = store.file, text = FileText(store.entries)] {
            Write(file, text);
            isBusy_ = false;
        };
        try {
            thread_ = std::thread(write);
        } catch (const std::system_error&) {
            // When the system has no thread to give, the caller does the write itself and waits
            // for it.
            write();
        }
    }
    /// After `Settle`.
    void Write(const std::string& file, const std::string& text) {
        // An exception that left the thread's function would end the program, so a failure becomes
        // a flag and a log line.
        try {
            WriteFile(file, text);
            hasFailed_ = false;
        } catch (const std::exception& e) {
            hasFailed_ = true;
            Log::Error(fmt::format("cannot keep the preferences: {}", e.what()));
        }
    }
    // True when there was nothing to wait for, false when it had to join a thread. After a join
    // the next call gives true.
    bool Settle() override {
        if (!thread_.joinable()) return true;
        thread_.join();
        return false;
    }

private:
    // Cleared by the worker as its last step and read by the main thread, hence atomic. The thread
    // may still need its join after that.
    std::atomic<bool> isBusy_ = false;
    std::atomic<bool> hasFailed_ = false;
    std::thread thread_;
};

Writer& TheWriter() {
    static Writer& writer = *new Writer;
    return writer;
}

void NoteChange() {
    std::optional<float>& changedAt = TheStore().changedAt;
    if (!changedAt) changedAt = Time::Real();
}

void Set(std::string_view key, Entry value) {
    Entries& entries = TheStore().entries;
    const auto old = entries.find(key);
    // Equality covers the kind too: an int 1 over a float 1 is a change, the same int again is not
    // and causes no write.
    if (old != entries.end() && old->second == value) return;
    entries.insert_or_assign(std::string(key), std::move(value));
    NoteChange();
}

// The pointer stays good until its entry is erased, as a map does not move its nodes when others
// come or go.
const Entry* Find(std::string_view key) {
    const Entries& entries = TheStore().entries;
    const auto found = entries.find(key);
    return found != entries.end() ? &found->second : nullptr;
}

}  // namespace

void Preferences::Open(const std::string& dataFolder) {
    // Must come before the store is replaced, as it writes to the old path. Without an earlier
    // folder it writes nothing, and values set until then are dropped below.
    Save();  // those of another folder
    Store& store = TheStore();
    store = {.file = dataFolder + "/preferences.txt", .entries = {}, .changedAt = {}};
    const std::optional<SharedBytes> bytes = ReadFile(store.file);
    std::error_code ignored;
    // No file at all is a normal first start; one that exists but cannot be read counts as
    // damaged.
    const bool isGood = bytes ? ReadFileText(bytes->View(), store.entries)
                              : !std::filesystem::exists(store.file, ignored);
    if (isGood) return;
    const std::string aside = store.file + ".damaged";
    Log::Error(fmt::format("the preferences were damaged; the file is now {}", aside));
    std::filesystem::rename(store.file, aside, ignored);
    // `Save` returns early when nothing has changed, so this makes it write the entries that could
    // still be read to a new file.
    NoteChange();
    Save();
}

bool Preferences::Has(std::string_view key) { return Find(key) != nullptr; }

// An int 12 and a text "12" both give 12; a float, or a text that is no whole number, gives
// `missing`.
int Preferences::GetInt(std::string_view key, int missing) {
    const Entry* entry = Find(key);
    if (entry == nullptr) return missing;
    if (const int* number = std::get_if<int>(entry)) return *number;
    if (const auto* text = std::get_if<std::string>(entry))
        return ParseInt(*text).value_or(missing);
    return missing;
}

// Takes nothing but a float: neither an int nor a text is converted.
float Preferences::GetFloat(std::string_view key, float missing) {
    const Entry* entry = Find(key);
    const float* real = entry != nullptr ? std::get_if<float>(entry) : nullptr;
    return real != nullptr ? *real : missing;
}

std::string Preferences::GetString(std::string_view key, std::string_view missing) {
    const Entry* entry = Find(key);
    if (entry == nullptr) return std::string(missing);
    if (const auto* text = std::get_if<std::string>(entry)) return *text;
    if (const int* number = std::get_if<int>(entry)) return std::to_string(*number);
    return std::string(missing);
}

void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetString(std::string_view key, std::string_view value) {
    Set(key, std::string(value));
}

void Preferences::Delete(std::string_view key) {
    Entries& entries = TheStore().entries;
    const auto found = entries.find(key);
    if (found == entries.end()) return;
    entries.erase(found);
    NoteChange();
}

void Preferences::DeleteAll() {
    TheStore().entries.clear();
    NoteChange();
}

void Preferences::Save() {
    Store& store = TheStore();
    Writer& writer = TheWriter();
    // Comes first, since only a finished write can tell whether it has failed, and two writes must
    // not overlap.
    writer.Settle();
    if (store.file.empty() || (!store.changedAt && !writer.HasFailed())) return;
    // Cleared before the write; should that fail, the writer's flag makes the next `Save` try
    // again.
    store.changedAt.reset();
    writer.Write(store.file, FileText(store.entries));
}

void Preferences::RunFrame() {
    Store& store = TheStore();
    // While a write is running the change keeps its time, and a later frame takes it up.
    if (store.file.empty() || !store.changedAt || TheWriter().IsBusy()) return;
    // With changes at 10.0, 10.4 and 10.9 seconds, the first frame from 11.0 on writes all three.
    if (Time::Real() - *store.changedAt < kSecondsTogether) return;
    store.changedAt.reset();
    TheWriter().Start(store);
}

}  // namespace engine
