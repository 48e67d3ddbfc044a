// Where the patches of bundles and tables are downloaded from.
#pragma once
#include <string>

#include "lib/Setting.h"

namespace HotFixConstant {
inline std::string Downloader_URL;                                                   // the server's answer at the start names it
inline std::string Downloader_URL_badkup = Setting("CATHOTEL_PATCHES_BACKUP");       // when the first does not answer
}  // namespace HotFixConstant
