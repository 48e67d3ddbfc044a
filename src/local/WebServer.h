// The web services that stand on this machine in place of the real ones: reached by the same requests.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "local/Listener.h"

class WebServer {
public:
    struct Request {
        std::string method, path, body;            // the path without the query
        std::map<std::string, std::string> headers; // names in lower case
        std::map<std::string, std::string> fields; // of the query and of a posted form, decoded
    };
    struct Reply {
        int status = 200;                          // 0: it never comes
        std::string body, type = "application/json";
        std::string modified = "";                 // the date of what is sent, where it has one
    };
    using Handler = std::function<Reply(const Request&)>;
    static void On(const std::string& path, Handler handler);  // this path and all below it, unless a longer one fits

    ~WebServer();
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(listener_.Port()); }
    void Poll();                          // each frame
    std::vector<std::string> asked;       // the paths, in order
    bool down = false;                    // hangs up on everybody
    std::function<void(const Request&, Reply&)> onTheWay;  // what happens to an answer before it arrives

private:
    struct Client {
        int handle;
        std::string received, sent;
        bool answered = false, silent = false;
    };
    void Serve(Client& client);
    std::optional<std::string> Answer(const Request& request);  // nothing: none ever comes

    Listener listener_;
    std::vector<std::unique_ptr<Client>> clients_;
};
