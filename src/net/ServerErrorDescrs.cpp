/*
 * Looks up a server code by its position in a fixed table and returns its name and its text for
 * the player, with the support contacts filled in. serverErrStr takes the same result and turns it
 * into one piece of a log line.
 */
#include "net/ServerErrorDescrs.h"

#include <iterator>

#include "core/MyStringUtil.h"
#include "lib/Setting.h"

namespace {
// Where players reach the support.
std::string Contact() { return Setting("CATHOTEL_SUPPORT_NUMBER", "游戏内客服"); }
std::string Mail() { return Setting("CATHOTEL_SUPPORT_MAIL", "游戏内邮箱"); }

// The row number is the code: SUCCESS is 0, SERVER_ERR_BUSY is 8 and the last row is 37. A row put
// in or taken out in the middle would shift every code behind it.
constexpr const char* table[][2] = {
    {"SUCCESS", "成功。"},
    {"SERVER_ERR_SRV_NO_READY", "服务器没有准备好。"},
    {"SERVER_ERR_SRV_OVERLOAD", "服务器负载过重。"},
    {"SERVER_ERR_ILLEGAL_LOGIN", "非法登录。"},
    {"SERVER_ERR_NAME_PASSWORD", "用户名或者密码不正确。"},
    {"SERVER_ERR_NAME", "用户名不正确。"},
    {"SERVER_ERR_PASSWORD", "密码不正确。"},
    {"SERVER_ERR_ACCOUNT_CREATE_FAILED", "创建账号失败。"},
    {"SERVER_ERR_BUSY", "错误ID:8,操作过于繁忙,请稍后再登，若长时间登录不进，请联系QQ客服:{number} 进行反馈"},
    {"SERVER_ERR_ACCOUNT_LOGIN_ANOTHER", "当前账号在另一处登录了。"},
    {"SERVER_ERR_ACCOUNT_IS_ONLINE", "账号已登陆。"},
    {"SERVER_ERR_PROXY_DESTROYED", "错误ID:11,已与服务器断开连接"},
    {"SERVER_ERR_ENTITYDEFS_NOT_MATCH", "错误ID:12,服务器繁忙，链接失败"},
    {"SERVER_ERR_SERVER_IN_SHUTTINGDOWN", "服务器正在关闭中。"},
    {"SERVER_ERR_NAME_MAIL", "Email地址错误。"},
    {"SERVER_ERR_ACCOUNT_LOCK", "该账户因数据异常被冻结，如有疑问请联系QQ客服{number}或邮箱{mail}，进行申述处理"},
    {"SERVER_ERR_ACCOUNT_DEADLINE", "账号已过期。"},
    {"SERVER_ERR_ACCOUNT_NOT_ACTIVATED", "账号未激活。"},
    {"SERVER_ERR_VERSION_NOT_MATCH", "与服务端的版本不匹配。"},
    {"SERVER_ERR_OP_FAILED", "操作失败。"},
    {"SERVER_ERR_SRV_STARTING", "服务器正在启动中。"},
    {"SERVER_ERR_ACCOUNT_REGISTER_NOT_AVAILABLE", "未开放账号注册功能。"},
    {"SERVER_ERR_CANNOT_USE_MAIL", "不能使用email地址。"},
    {"SERVER_ERR_NOT_FOUND_ACCOUNT", "找不到此账号。"},
    {"SERVER_ERR_DB", "错误ID:24, 服务器繁忙，链接失败"},
    {"SERVER_ERR_USER1", "请更新到最新版本"},
    {"SERVER_ERR_USER2", "不是管理员账号"},
    {"SERVER_ERR_USER3", "登录失败"},
    {"SERVER_ERR_USER4", "创建人数已满"},
    {"SERVER_ERR_USER5", "已达到最大人数限制"},
    {"SERVER_ERR_USER6", "短信验证失败,请确认您的输入"},
    {"SERVER_ERR_USER7", "登录已过期请重新登录"},
    {"SERVER_ERR_USER8", "用户自定义错误码8。"},
    {"SERVER_ERR_USER9", "用户自定义错误码9。"},
    {"SERVER_ERR_USER10", "用户自定义错误码10。"},
    {"SERVER_ERR_LOCAL_PROCESSING", "错误ID:35,服务器繁忙，链接失败"},
    {"SERVER_ERR_ACCOUNT_RESET_PASSWORD_NOT_AVAILABLE", "未开放账号重置密码功能。"},
    {"SERVER_ERR_ACCOUNT_LOGIN_ANOTHER_SERVER", "当前账号在其他服务器登陆了。"},
};
}  // namespace

ServerErr ServerErrorDescrs::serverErr(int id) {
    // An unknown code, such as -1 or 38, gives the default ServerErr. Its id is 0, the same as for
    // SUCCESS, so the two can be told apart only by the empty name.
    if (id < 0 || id >= static_cast<int>(std::size(table))) return {};
    ServerErr error{table[id][0], table[id][1], id};
    // The placeholders are replaced in the copy, anew on each call, and the table keeps its own.
    // Only codes 8 and 15 have any.
    MyStringUtil::ReplaceAll(error.descr, "{number}", Contact());
    MyStringUtil::ReplaceAll(error.descr, "{mail}", Mail());
    return error;
}
std::string ServerErrorDescrs::serverErrStr(int id) {
    const ServerErr error = serverErr(id);
    return error.name.empty() ? "" : error.name + "[" + error.descr + "]";
}
