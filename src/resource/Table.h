#pragma once

#include <any>
#include <cstdint>
#include <string>

#include "core/Singleton.h"
#include "engine/base/Delegate.h"

namespace game {

/// Which routine parses a table on a worker.
enum class eTableParseType : std::int32_t { None = 0, HotFix = 1, eBundleRely = 2 };

/// A text table of the client's own. It finds the table's text and has it parsed: at once, in a
/// step of the stepped loader, or on a worker. A table that is gone gives a log line and counts as
/// an empty one; whoever waits for it is told in any case.
class TableBase {
public:
    virtual ~TableBase() = default;

    /// The resource path of the text.
    virtual std::string tableName() const = 0;
    /// Whether the content update knows it.
    virtual bool bIsHotDir() const { return true; }
    virtual eTableParseType ThreadEventType() const { return eTableParseType::None; }

    /// The load is skipped when the table has been parsed already, unless it is forced with
    /// `bCoerce` or asked for under another name.
    void Init(bool bCoerce, const std::string& newTableName);
    void StepInit(engine::Action actionStepComp, bool bCoerce, const std::string& newTableName);
    void ThreadInit(engine::Action actionStepComp, bool bCoerce, const std::string& newTableName);

    std::string GetCurTableName() const;
    /// Parsed, or found to be missing.
    bool bParsed() const { return bParsed_; }

protected:
    TableBase() = default;

    /// Replaces what the table holds; empty when there is no text.
    virtual void ExecuteParse(const std::string& content) = 0;
    /// Takes over what a worker has parsed.
    virtual void TakeParsed(const std::string& /*tableName*/, std::any /*result*/) {}

private:
    bool NeedsLoad(bool bCoerce, const std::string& newTableName) const;
    bool StartStepLoad(engine::Action actionStepComp, bool bCoerce, const std::string& newTableName,
                       bool isThreaded);
    std::string Load();
    void StepLoadComp(engine::Object* asset, int dataPacketIdx);
    void ThreadStepLoadComp(engine::Object* asset, int dataPacketIdx);
    void ThreadCallBack(const std::string& name, std::any result);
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
