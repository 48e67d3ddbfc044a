// Requests of player-data modules: the reply changes the module first, whoever still watches; then the one who asked hears it.
#pragma once
#include <functional>

#include "lib/OwnedCall.h"
#include "net/ReplyCall.h"

using ReplyChange = std::function<void(const Json& reply, int state)>;
struct MergetMessageData;
MergetMessageData* ReqForModule(const Owner& module, const Json& request, ReplyChange change, OwnedCall<const Json&> success, OwnedCall<const Json&> fail,
                                bool isShowUpMenu = true, bool isMergetMessage = false);  // its entry in the batch, as GameKbeManager::ReqMsg
MergetMessageData* ReqForModule(const Owner& module, const Json& request, ReplyChange change, const Owner& owner, ReplyCall success, ReplyCall fail,
                                bool isShowUpMenu = true, bool isMergetMessage = false);
