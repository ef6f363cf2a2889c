#include "update/download/FailureText.h"

#include "core/config/AppConst.h"
#include "core/util/LocalizedText.h"
#include "ui/screens/LoginLanguageTableManager.h"
#include "update/chain/StartupMsgBox.h"

namespace game {

std::string FailureLine(const std::string& url, TransferStatus status) {
    return LocalizedText::Fill(LoginText(34), {url, std::string(NameOf(status))});
}

std::string FailureText(const std::string& url, TransferStatus status, FailureCause cause) {
    if (cause == FailureCause::Storage) return LoginText(StartupMsgBox::kCannotWrite);
    if (!AppConst::IsReleaseFlag) return FailureLine(url, status);
    return LocalizedText::Fill(LoginText(36), {std::to_string(static_cast<int>(status))});
}

}  // namespace game
