// Where the patches of bundles are downloaded from, and how they are enciphered.
#pragma once
#include <string>

#include "lib/Setting.h"

namespace HotFixConstant {
inline bool isHotFix = true;                                                         // patches are looked for at each start
inline std::string Downloader_URL;                                                   // the server's answer at the start names it
inline std::string Downloader_URL_badkup = Setting("CATHOTEL_PATCHES_BACKUP");       // when the first does not answer
inline const std::string Res_Root_Path = "Assets/Res/";                              // every asset's path in the bundles begins so
inline std::string AES_Encrpty_Key() { return Setting("CATHOTEL_BUNDLE_KEY", "MaoLvGuan1"); }
}  // namespace HotFixConstant
