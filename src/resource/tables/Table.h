#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"

namespace game {

/// A text table of the client's own. It finds the table's text and has it parsed: at once, in a
/// step of the stepped loader, or on a worker. A table that is gone gives a log line and counts as
/// an empty one, so whoever waits for it goes on.
class TableBase {
public:
    virtual ~TableBase() = default;

    /// The resource path of the text.
    virtual std::string tableName() const = 0;
    /// Whether the content update knows it.
    virtual bool bIsHotDir() const { return true; }

    // A load is skipped when the table has been parsed already, unless it is forced with `bCoerce`
    // or asked for under another name.
    void Init(bool bCoerce, const std::string& newTableName);
    void StepInit(engine::Action actionStepComp, bool bCoerce, const std::string& newTableName);
    /// Sends `EVENT_STEP_LOAD_TABLE_COMP` as soon as it is known whether there is a text.
    void ThreadInit(engine::Action actionStepComp, bool bCoerce, const std::string& newTableName);

    /// The name that the last load gave, or the table's own.
    std::string GetCurTableName() const;
    bool bParsed() const { return bParsed_; }

protected:
    TableBase() = default;

    using Progress = std::function<void(float part)>;
    using TakeOver = std::function<void()>;

    /// The lines of a text, each ended by a carriage return or a line feed.
    static std::vector<std::string_view> Lines(std::string_view content);

    /// Returns the text for an immediate load; empty when there is none.
    virtual std::string Load();
    /// Replaces what the table holds. The text is empty when there is none.
    virtual void ExecuteParse(const std::string& content) = 0;
    /// Parses on a worker, touching nothing of the table; what it returns puts the result in place
    /// on the main thread. A table without it is parsed there altogether.
    virtual TakeOver ParseCourse(const std::string& name, const std::string& content,
                                 const Progress& progress);

private:
    friend class ThreadTableParseEvent;
    friend class ThreadTableParseEventHelper;

    bool NeedsLoad(bool bCoerce, const std::string& newTableName) const;
    void BeginStepLoad(engine::Action actionStepComp, bool bCoerce, const std::string& newTableName,
                       bool isThreaded);
    void StepLoadComp(engine::Object* asset, int dataPacketIdx);
    void ThreadStepLoadComp(engine::Object* asset, int dataPacketIdx);
    std::string TakeText(engine::Object* asset) const;
    void ThreadCallBack(const std::string& name, const TakeOver& takeOver);
    void Complete();

    std::string strNewTableName_;
    engine::Action actionStepComp_;
    bool bParsed_ = false;
    bool isStepLoading_ = false;
    bool notNeedStep_ = false;  // an immediate load came in between
};

template <class T>
class Table : public Singleton<T>, public TableBase {
protected:
    Table() = default;
};

}  // namespace game
