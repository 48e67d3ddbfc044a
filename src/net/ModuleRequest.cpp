/*
 * Sends a module's request so that its state change runs before the asker's callback, on success
 * and on failure alike.
 */
#include "net/ModuleRequest.h"

#include "net/GameKbeManager.h"

MergetMessageData* ReqForModule(const Owner& module, const Json& request, ReplyChange change, OwnedCall<const Json&> success, OwnedCall<const Json&> fail,
                                bool isShowUpMenu, bool isMergetMessage) {
    // Each of the two callbacks holds its own copy of change, which has to outlast this call.
    // Since change hears failed replies as well, it must look at state before it applies anything.
    const auto hear = [&change](const OwnedCall<const Json&>& then) {
        return [change, then](const Json& reply) {
            if (change) change(reply, reply["state"].i32());
            then(reply);
        };
    };
    return GameKbeManager::GetInstance().ReqMsg(request, isMergetMessage, module, hear(success), hear(fail), isShowUpMenu);
}
MergetMessageData* ReqForModule(const Owner& module, const Json& request, ReplyChange change, const Owner& owner, ReplyCall success, ReplyCall fail,
                                bool isShowUpMenu, bool isMergetMessage) {
    return ReqForModule(module, request, std::move(change), {owner, std::move(success)}, {owner, std::move(fail)}, isShowUpMenu, isMergetMessage);
}
