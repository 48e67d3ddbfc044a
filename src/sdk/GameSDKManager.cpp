#include "sdk/GameSDKManager.h"

#include "lib/Log.h"

void GameSDKManager::OpenCustomerSystem_Login() { Log::Warning("there is no customer service to open"); }
