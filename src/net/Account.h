// The player's entity: every request leaves through it, every reply and the pages of the login snapshot arrive through it.
//
// The server sends the pages unasked. Missing ones are asked for again after ten and twenty seconds; after thirty it gives up.
#pragma once
#include <string>

#include "lib/OrderedMap.h"
#include "net/AccountBase.h"
#include "net/MyProtoBufDataUtils.h"

class Account : public AccountBase {
public:
    enum class OnloadingEventEnum { Get = 0, GetOver = 1, Quit = 2 };

    void OnStart() override;
    // Without a connection nothing is sent: its end is told, and the session reconnects.
    void reqCommonEvent_ProtoBuf(const IMessage& message);
    void reqCommonEvent_Protobuf_List(const std::string& blob);
    void reqLoadingEvent_ProtoBuf(const IMessage& message);

    void onCommonEvent_Protobuf(std::string_view blob) override;
    void onCommonEvent_Protobuf_List(std::string_view blob) override;
    void onDebugEvent(std::string_view text) override;
    void onLoadingEvent_Protobuf(std::string_view blob) override;

    void Reload();                              // the snapshot comes once more
    OnloadingEventEnum State() const { return onloadingEventEnum; }

private:
    bool CanSend() const;
    void RegistCheckOnloadingEvent();
    void Check();
    void ResendOnloadingEvent();
    void ReadPage(Json message);
    void ShowProgress() const;                  // on the start screen's bar
    void StopTimers();
    void Complete();
    void Quit(const std::string& content);

    bool isReadOnloadingEvent = false;          // until a page has come, single replies belong to an earlier session
    OnloadingEventEnum onloadingEventEnum = OnloadingEventEnum::Get;
    std::string checkOnloadingEventTimeKey, uiStartTipPreStrTimeKey;
    int curCheckOnloadingEventCount = 0;
    int onLoadingEventMSGLength = 0;            // pages announced; 0: none has come yet
    OrderedMap<int, Json> onloadingEventDic;
    int uiStartTipPreStrPoiIndex = 0;           // counts the tip's dots
};
