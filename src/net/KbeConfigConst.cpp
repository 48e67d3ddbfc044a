/*
 * Gives the address of each kind of game server, makes up login answers for logins without a
 * platform, and remembers the player's id. Fixed servers come from a table, the assigned one from
 * a value that SetAssignServer replaces. The id lives in memory and in the preferences, and saving
 * or forgetting changes both.
 */
#include "net/KbeConfigConst.h"

#include <stdexcept>

#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "lib/Setting.h"

namespace {
constexpr const char* thisMachine = "127.0.0.1";
// An empty `setting` ties the entry to this machine. The table has to be constexpr: Server_Current
// calls GetServerConfig while globals are being initialised, and the table must be ready by then.
// Two entries share the setting CATHOTEL_SERVER_RELEASE and differ in the port, 30013 against
// 10013.
constexpr struct {
    KbeServerType type;
    const char *name, *setting;
    int port;
} presets[] = {{KbeServerType::Server_Local, "本地", "", KbeConfigConst::Server_Port_Common},
               {KbeServerType::Server_Release, "正式服-1", "CATHOTEL_SERVER_RELEASE", KbeConfigConst::Server_Port_Common},
               {KbeServerType::Server_Release_2, "正式服-2", "CATHOTEL_SERVER_RELEASE_2", KbeConfigConst::Server_Port_Common},
               {KbeServerType::Server_Beta, "服务器-1", "CATHOTEL_SERVER_BETA", KbeConfigConst::Server_Port_Common},
               {KbeServerType::Server_Beta_2, "服务器-2", "CATHOTEL_SERVER_BETA_2", KbeConfigConst::Server_Port_Common},
               {KbeServerType::Server_orvell, "orvell", "CATHOTEL_SERVER_ORVELL", KbeConfigConst::Server_Port_Common},
               {KbeServerType::Server_ReleaseSpecific, "发行服", "CATHOTEL_SERVER_RELEASE", KbeConfigConst::Server_Port_ReleaseSpecific}};

// Built at the first call, so it doesn't depend on the order in which globals start. The reference
// lets SetAssignServer replace the value in place.
KbeServerConfig& Assigned() {
    static KbeServerConfig server{"自定义", thisMachine, KbeConfigConst::Server_Port_Common};
    return server;
}

// `loginType` and `loginMethod` go in as texts, `result` as a number.
Json LoginResult(const std::string& user, const char* name, const char* type, const char* method) {
    return Json::object({{"userId", user},
                         {"userName", name},
                         {"avatarUrl", Setting("CATHOTEL_AVATAR_URL", "https://localhost/avatar.png")},
                         {"result", 1},
                         {"token", "abc"},
                         {"loginType", type},
                         {"loginMethod", method}});
}
// Seconds followed by five random digits: 1700000000 and 12345 give "170000000012345". Two calls
// within one second differ by the random part alone.
std::string FreshUser() { return std::to_string(Time::DeviceMilliseconds() / 1000) + std::to_string(Random::Range(10000, 99999)); }
}  // namespace

KbeServerConfig KbeConfigConst::GetServerConfig(KbeServerType type) {
    // Assign has no row in the table, since its values change at run time; without this line it
    // would end in the exception below.
    if (type == KbeServerType::Assign) return Assigned();
    for (const auto& preset : presets)
        if (preset.type == type) return {preset.name, *preset.setting ? Setting(preset.setting, thisMachine) : thisMachine, preset.port};
    throw std::invalid_argument("无效的服务器连接设置");
}
void KbeConfigConst::SetAssignServer(const std::string& address, int port) { Assigned() = {"自定义", address, port}; }

Json KbeConfigConst::Vistor_Login() { return LoginResult(FreshUser(), "测试_Vistor_🐙鱿 气 波 🌬💨", "99", "0"); }
Json KbeConfigConst::Id_Login() { return LoginResult(FreshUser(), "先行服用户", "0", "2"); }
Json KbeConfigConst::Phone_Login() { return LoginResult("", "", "0", "1"); }

void KbeConfigConst::LoadPlayerID() { playerID = Preferences::GetText(SaveLocalPlayerID); }
void KbeConfigConst::SavePlayerID(std::uint32_t id) {
    // The id is unsigned, so 3000000000 is written as such and not as a negative number.
    playerID = std::to_string(id);
    Preferences::SetText(SaveLocalPlayerID, playerID);
}
void KbeConfigConst::ForgetPlayerID() {
    Preferences::Delete(SaveLocalPlayerID);
    playerID.clear();
}
std::string KbeConfigConst::Password() { return Setting("CATHOTEL_SERVER_PASSWORD", "123456"); }
