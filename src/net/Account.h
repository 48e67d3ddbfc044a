// The player's entity of one login: collects the pages of the login snapshot, and asks again for missing ones.
#pragma once
#include <functional>
#include <string>

#include "lib/Json.h"
#include "lib/Life.h"
#include "lib/OrderedMap.h"

class Account : public Living {
public:
    enum class OnloadingEventEnum { Get = 0, GetOver = 1, Quit = 2 };
    struct Calls {
        std::function<void(const std::string& blob)> resend;            // sends a resend request
        std::function<void(const Json& snapshot)> complete;             // every page is in
        std::function<void(const std::string& content)> fail;           // given up, with the text for the player
    };
    explicit Account(Calls calls);
    void onLoadingEvent_Protobuf(const std::string& blob);              // one page
    bool SeenSnapshot() const { return isReadOnloadingEvent; }          // until then, single replies belong to an earlier session
    OnloadingEventEnum State() const { return onloadingEventEnum; }
    int Percent() const;

private:
    void RegistCheckOnloadingEvent();
    void Check();
    void ResendOnloadingEvent();
    void Page(const Json& message);
    void Quit(const std::string& content);

    Calls calls_;
    bool isReadOnloadingEvent = false;
    OnloadingEventEnum onloadingEventEnum = OnloadingEventEnum::Get;
    std::string checkTimer_;
    int curCheckOnloadingEventCount = 0;
    int onLoadingEventMSGLength = 0;                                    // pages announced; 0: none has come yet
    OrderedMap<int, Json> onloadingEventDic;
};
