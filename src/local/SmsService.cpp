// The codes that prove a phone number. The last one sent counts until the next.
#include <cstdio>

#include "core/JsonReaders.h"
#include "engine/Files.h"
#include "engine/Random.h"
#include "game/texts/VertifyUtils.h"
#include "lib/Crc32.h"
#include "lib/Log.h"
#include "lib/Setting.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/WebServer.h"

namespace {
// The first two are what `admit` gives back to a login, the negative three travel as "state" in
// the message 1624, where 1 stands for success.
constexpr int wrongCode = 30, outdatedSession = 31, notProven = -1, taken = -2, hasAnother = -3;
constexpr const char* byPhone = "1";

std::string File() { return Files::Persistent() + "phones.json"; }
// Callers index the result straight away, so a missing, damaged or wrongly shaped file has to end
// as an empty object.
Json Codes() {
    try {
        Json codes = Json::parse(Files::Read(File()).value_or("{}"));
        if (codes.isObject()) return codes;
    } catch (const Json::ParseError& error) {
        Log::Warning("phones.json is damaged: " + std::string(error.what()));
    }
    return Json::object();
}

std::string Check(const std::string& phone) {
    // "0x", at most eight hex digits of a 32-bit sum and the closing zero make eleven.
    char check[11];
    std::snprintf(check, sizeof check, "0x%x", Crc32::GetCrc32(phone + "_" + Setting("CATHOTEL_SMS_CHECK")));
    return check;
}
// The empty code is turned down first: for a number without an entry the comparison could
// otherwise hold.
bool Proves(const std::string& phone, const std::string& code) { return !code.empty() && code == Codes()[phone].str(); }

// What a device shows in place of a code from then on.
std::string Session(Json& pages) {
    Json& session = pages.at("session");
    // Four numbers of nine digits make one of 36 digits. It is made once and kept in the pages, so
    // later calls return the same.
    if (session.isNull())
        for (int i = 0; i < 4; ++i) session = session.str() + std::to_string(Random::Range(100000000, 1000000000));
    return session.str();
}
}  // namespace

void InstallSmsService(GameServer& game, ShowMessage show) {
    WebServer::On("/game/sendsms/", [show](const WebServer::Request& request) {
        const Json asked = Json::parse(request.body);
        const std::string& phone = asked["mobile"].str();
        if (phone.empty() || asked["verifyData"].str() != Check(phone)) return WebServer::Reply{200, R"({"code":1,"errmsg":"手机号校验失败"})"};
        const std::string code = std::to_string(Random::Range(100000, 1000000));
        // The file is read anew before it is written whole, so the codes of other numbers stay.
        Files::WritePrivate(File(), Codes().set(phone, code).dump());
        show("【猫咪旅馆】您的验证码是 " + code + "，请不要告诉别人哦~");
        return WebServer::Reply{200, R"({"code":0})"};
    });
    game.admit = [](const std::string& name, const Json& data, const Json& pages) {
        if (MyJsonUtils::readString(data, "loginMethod") != byPhone && !VertifyUtils::IsValidPhoneNumber_CN(name)) return 0;  // a number typed as an id is one still
        const std::string& session = data["session"].str();
        // 0 lets the player in; either proof is enough.
        if (Proves(name, data["verifyCode"].str()) || (!session.empty() && session == pages["session"].str())) return 0;
        return session.empty() ? wrongCode : outdatedSession;
    };
    GameServer::On(1625, [](Json& pages, const Json&, Json& reply) {
        reply.set("session", Session(pages));
        return 1;
    }, false);
    // The number becomes the account's name. How it went is told once it has happened.
    GameServer::On(1623, [&game](Json&, const Json& request, Json&) {
        const std::string phone = request["phoneNumber"].str();
        // `proven` is worked out now, while the request is at hand; the account is touched only
        // when this runs.
        game.Then([&game, phone, proven = Proves(phone, request["captcha"].str())](const std::string& player) {
            const std::string bound = game.Account(player)->at("pages")["phone"].str();
            // Rename comes last because it changes something: an account bound to another number
            // ends with -3 before it is tried.
            const int state = !proven ? notProven : !bound.empty() && bound != phone ? hasAnother : game.Rename(player, phone) ? 1 : taken;
            Json result = Json::object({{"type", 1624}, {"key", 0}, {"state", state}});
            if (state == 1) {
                Json& pages = game.Account(player)->at("pages");
                pages.set("phone", phone);
                result.set("session", Session(pages));
            }
            game.Push(player, result);
        });
        return 1;
    });
}
