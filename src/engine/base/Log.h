#pragma once

#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Object;

/// The engine's own log, on the error stream, any thread.
class Log {
public:
    /// One that comes in every frame is printed the 1st, 10th, 100th ... time.
    static void Error(std::string_view text, const Object* context = nullptr);
    /// The same past the error sink, for what its owner has written there himself.
    static void PrintError(std::string_view text, const Object* context = nullptr);
    /// From now on each error is printed as if it had not come before.
    static void ForgetErrors();
    /// The same text only once, for what would be said again in every frame.
    static void ErrorOnce(const std::string& text);
    static void Info(std::string_view text);
    /// From now on `sink` gets the info entries, on their threads, instead of the error stream.
    static void SetInfoSink(void (*sink)(std::string_view text));
    /// From now on `sink` gets the error entries, too, on their threads.
    static void SetErrorSink(void (*sink)(std::string_view text));

private:
    /// Returns the whole entry.
    static std::string Write(std::string_view text, const Object* context);
};

/// Where data comes from; what is not known is empty.
struct DataPlace {
    std::string file{};
    std::string asset{};
    std::string object{};  // the names that lead to it in a template
};

/// Stands before the error entries of its thread as long as it lives: says what data is being read.
/// Places may lie within each other. People read the text, and programs the place.
class LogPlace {
public:
    explicit LogPlace(std::string text, DataPlace place = {});
    ~LogPlace();
    LogPlace(const LogPlace&) = delete;
    LogPlace& operator=(const LogPlace&) = delete;

private:
    friend class Log;

    const LogPlace* outer_;
    std::string text_;
    DataPlace place_;
};

/// As long as it lives, its thread prints each error, also one that has just come: for what the
/// player does, who may do it again at once.
class PrintsEachError {
public:
    PrintsEachError();
    ~PrintsEachError();
    PrintsEachError(const PrintsEachError&) = delete;
    PrintsEachError& operator=(const PrintsEachError&) = delete;

private:
    bool outer_;
};

/// Who called, innermost first, a line each: the module and the offset in it, which its symbol file
/// turns into a name.
std::string CallStack();

/// Collects the error entries instead of printing them, as long as it lives.
class LogCapture {
public:
    struct Entry {
        std::string line;    // the whole
        DataPlace place{};   // the innermost with an asset
        std::string text{};  // what the line says of it
    };

    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    /// The lines or entries so far; the next call of either starts anew.
    std::vector<std::string> Take();
    std::vector<Entry> TakeEntries();

private:
    friend class Log;

    LogCapture* outer_;
    std::vector<Entry> entries_;  // guarded by the log's lock
};

}  // namespace engine
