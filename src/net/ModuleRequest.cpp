#include "net/ModuleRequest.h"

#include "lib/OwnedCall.h"
#include "net/GameKbeManager.h"

MergetMessageData* ReqForModule(const Owner& module, const Json& request, ReplyChange change, const Owner& owner, ReplyCall success, ReplyCall fail,
                                bool isShowUpMenu, bool isMergetMessage) {
    const auto hear = [change = std::move(change)](const OwnedCall<const Json&>& then) {
        return [change, then](const Json& reply) {
            if (change) change(reply, reply["state"].i32());
            then(reply);
        };
    };
    return GameKbeManager::GetInstance().ReqMsg(request, isMergetMessage, module, hear({owner, std::move(success)}), hear({owner, std::move(fail)}), isShowUpMenu);
}
