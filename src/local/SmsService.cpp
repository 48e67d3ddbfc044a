// The codes that prove a phone number. The last one sent counts until the next.
#include <cstdio>

#include "core/JsonReaders.h"
#include "engine/Files.h"
#include "engine/Random.h"
#include "lib/Crc32.h"
#include "lib/Setting.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/WebServer.h"

namespace {
constexpr int wrongCode = 30;
constexpr const char* byPhone = "1";

std::string File() { return Files::Persistent() + "phones.json"; }
Json Codes() { return Json::parse(Files::Read(File()).value_or("{}")); }

std::string Check(const std::string& phone) {
    char check[11];
    std::snprintf(check, sizeof check, "0x%x", Crc32::GetCrc32(phone + "_" + Setting("CATHOTEL_SMS_CHECK")));
    return check;
}
}  // namespace

void InstallSmsService(GameServer& game, ShowMessage show) {
    WebServer::On("/game/sendsms/", [show](const WebServer::Request& request) {
        const Json asked = Json::parse(request.body);
        const std::string& phone = asked["mobile"].str();
        if (phone.empty() || asked["verifyData"].str() != Check(phone)) return WebServer::Reply{200, R"({"code":1,"errmsg":"手机号校验失败"})"};
        const std::string code = std::to_string(Random::Range(100000, 1000000));
        Files::WritePrivate(File(), Codes().set(phone, code).dump());
        show("【猫咪旅馆】您的验证码是 " + code + "，请不要告诉别人哦~");
        return WebServer::Reply{200, R"({"code":0})"};
    });
    game.admit = [](const std::string& name, const Json& data) {
        if (MyJsonUtils::readString(data, "loginMethod") != byPhone) return 0;
        const std::string sent = Codes()[name].str();
        return !sent.empty() && (data["verifyCode"].str() == sent || data["session"].str() == sent) ? 0 : wrongCode;
    };
}
