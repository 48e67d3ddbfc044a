// Reminders that reach the player when the game is closed: one of each kind, scheduled at the push service for this device alone.
#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "lib/Json.h"
#include "lib/Life.h"
#include "lib/Lock.h"

enum class MobPushEnum { Default = 0, HourType_24 = 1, HourType_48 = 2, HourType_72 = 3 };

class MobPushSDKManager : public Living {
public:
    using Call = std::function<void(const std::string& text)>;
    void UpdatePrivacyPermissionStatus(bool agree);      // the device has a registration only once the player has agreed
    void OnNotification(const Json& message);            // one has arrived, or was opened

    bool CheckMobPushType(MobPushEnum kind) const;       // one is scheduled
    struct Reminder {
        MobPushEnum kind{};
        std::string title, content;
        std::int64_t delay = 0;                          // in seconds
        bool skipOnline = false;                         // it stays away from who is playing
    };
    void ReqCreatePost(const Reminder& reminder, Call success = nullptr, Call fail = nullptr);  // nothing, while one of the kind is scheduled
    void ReqCancleAndCreatePost(const Reminder& reminder, Call success = nullptr, Call fail = nullptr);
    void ReqCheckPost(MobPushEnum kind, Call success = nullptr, Call fail = nullptr);   // its state, in the service's words
    void ReqCanclePost(MobPushEnum kind, Call success = nullptr, Call fail = nullptr);

private:
    void InitMobPush();
    void WhenRegistered(std::function<void()> action, const Call& fail);
    void Post(const std::string& path, const Json& body, std::function<void(const Json& res)> success,
              std::function<void(int status, const std::string& error)> fail);
    std::string mobPushRegId;
    std::map<MobPushEnum, Lock> creating;                // asked for, not answered
    struct Waiting {
        std::function<void()> action;
        Call fail;
    };
    std::vector<Waiting> waiting;                        // for the registration
};
