// Web requests that are tried again: one answer, the text or the last error.
#pragma once
#include <functional>
#include <string>

#include "engine/Web.h"

namespace HttpUtil {
using Call = std::function<void(const std::string&)>;
// An empty body counts as a failure. `autoUploadLog`: the support gets a report when it takes half a minute.
void StartHttpReq(const Owner& owner, Web::Request request, Call successCallback, Call failedCallback, int loopCount = 10, bool autoUploadLog = false);
}  // namespace HttpUtil
