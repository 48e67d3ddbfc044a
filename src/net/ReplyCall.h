// What a module's header says of its requests; who sends one includes net/GameKbeManager.h.
#pragma once
#include <functional>

#include "lib/Life.h"

class Json;
struct MergetMessageData;
using ReplyCall = std::function<void(const Json& reply)>;
