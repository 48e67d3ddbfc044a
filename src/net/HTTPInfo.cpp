/*
 * Reads the configuration service's JSON answer into fields and settles which game server to play
 * on. Read is the way in for raw text; the constructor fills the fields and then calls
 * ChooseServer. Nothing outside the object changes until SetAsKbeServer copies the result into the
 * shared settings.
 */
#include "net/HTTPInfo.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/TextMarks.h"
#include "data/HotFixConstant.h"

HTTPInfo::HTTPInfo(const Json& reply)
    : clientVersion(MyJsonUtils::readString(reply, "clientVersion")),
      testAccountCode(MyJsonUtils::readInt(reply, "isTestAccount")),
      hotURL(MyJsonUtils::readString(reply, "hotURL")),
      hotURLbak(MyJsonUtils::readString(reply, "hotURLbak")),
      channel(MyJsonUtils::readInt(reply, "channel")),
      board(CommonUtils::TurnContent(MyJsonUtils::readString(reply, "board"), 0)),
      isForceUpdate(MyJsonUtils::readInt(reply, "isForceUpdate")),
      given{MyJsonUtils::readString(reply, "serverName"), MyJsonUtils::readString(reply, "serverURL"), MyJsonUtils::readInt(reply, "port")},
      endTime(MyJsonUtils::readLong(reply, "endTime")),
      nowTime(MyJsonUtils::readLong(reply, "nowTime")) {
    // ChooseServer copies `given`, so it must run after the initialisers. `given` itself stays as
    // it came, and the choice can be made again when the force flag changes.
    ChooseServer();
    // Without this, SetAsKbeServer would overwrite the shared backup address with an empty one.
    if (hotURLbak.empty()) hotURLbak = HotFixConstant::Downloader_URL_badkup;
}

std::optional<HTTPInfo> HTTPInfo::Read(const std::string& reply) {
    try {
        return HTTPInfo(Json::parse(reply));
    } catch (const std::exception&) {  // the text is no JSON, or a value no text or number
        return std::nullopt;
    }
}

void HTTPInfo::ChooseServer() { serverConfig = GameManager::flag_ForceServerConection ? KbeConfigConst::GetServerConfig(GameManager::ForceServerConfigType) : given; }
void HTTPInfo::SetAsKbeServer() const {
    KbeConfigConst::Server_Current = serverConfig;
    HotFixConstant::Downloader_URL = hotURL;
    HotFixConstant::Downloader_URL_badkup = hotURLbak;
}

bool HTTPInfo::IsServerRelease(const KbeServerConfig& server) {
    // Both conditions count: when the beta address equals this server's, even the name 正式服-1 is no
    // release.
    return server.Server_IP != KbeConfigConst::GetServerConfig(KbeServerType::Server_Beta).Server_IP && server.Server_Name.find("正式") != std::string::npos;
}
