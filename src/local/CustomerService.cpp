// Pages outside the game: the customer service, whether an answer waits there, and the documents that players agree to.
#include "engine/Files.h"
#include "local/Handlers.h"
#include "local/WebServer.h"

// Answers three web paths that lie outside the game's own messages: a fixed page for customer
// service, a fixed "false" for unread answers, and the text files under "documents".
void InstallCustomerService() {
    WebServer::On("/in-app/v1/categories/", [](const WebServer::Request&) {
        return WebServer::Reply{200,
                                "<!doctype html><meta charset=utf-8><title>猫咪旅馆客服</title><body style='font:22px sans-serif;background:#fff3dd;color:#6b4128;"
                                "text-align:center;padding-top:20vh'><h1>🐱 客服喵在听</h1><p>请写信告诉我们遇到了什么问题，我们会尽快回复。</p>",
                                "text/html; charset=utf-8"};
    });
    WebServer::On("/api/2/unread", [](const WebServer::Request&) { return WebServer::Reply{200, "false", "text/plain"}; });
    WebServer::On("/documents/", [](const WebServer::Request& request) {
        // Without its leading slash "/documents/a" becomes the relative name "documents/a". A name
        // that PlainPath refuses isn't read and gets the same 404 as a file that can't be read.
        const std::string name = request.path.substr(1);
        const auto text = Files::PlainPath(name) ? Files::ReadContent(name) : std::nullopt;
        return text ? WebServer::Reply{200, *text, "text/plain; charset=utf-8"} : WebServer::Reply{404, ""};
    });
}
