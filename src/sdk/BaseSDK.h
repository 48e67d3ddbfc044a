// The platform layer of the device, as the bridge sees it. This one stands where there is none: it grants every request at once.
#pragma once
#include <string>

#include "engine/Geometry.h"
#include "lib/Json.h"
#include "lib/OwnedCall.h"

class BaseSDK : public Living {
public:
    // The request's JSON text. Answers go to SDKManager::onSDKAPI, on the main thread.
    virtual void doSDKAPI(const std::string& request);
    virtual bool doIsHasVideoAds(const std::string& /*refId*/) { return true; }

    // The phone's photo album. Its first picture may ask the player for leave, so the answer can take a while.
    enum class Saved { Yes, NotAllowed, No };
    virtual void SaveToAlbum(const std::string& fileName, const std::string& png, OwnedCall<Saved> answer);
    bool albumAllowed = true;                  // what the player says; here they always agree
    Vec2 notch;                                // the pixels that it takes from the screen's left and right side: told at the start, and when the phone is turned round

protected:
    static Json Granted(const Json& request);  // null where there is nothing to tell
};
