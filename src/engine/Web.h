// Web requests, carried on while the frames go by. Each ends in exactly one answer, unless its owner has ended.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "lib/Life.h"

namespace Web {
struct Request {
    std::string url;
    std::vector<std::pair<std::string, std::string>> headers;
    std::vector<std::pair<std::string, std::string>> form;  // posted, URL-encoded
    std::string json;                                       // posted as it is, when not empty
    std::string file;                                       // its path; uploaded as the part "file" of a form
    int timeout = 10;                                       // seconds; 0: as long as something comes at least every 30 seconds
    std::function<void(float part)> progress;               // how much of the file has gone, else of the body has come: 0 to 1, each frame
};
struct Answer {
    int status = 0;          // 0: none came
    std::string body, error;
    std::string modified;    // the server's date of what was sent; empty when it tells none
    bool Good() const { return error.empty() && status >= 200 && status < 300; }
};
void Send(const Owner& owner, const Request& request, std::function<void(const Answer&)> callback);
std::string Escape(const std::string& text);                                    // as a part of an address
std::string Form(const std::vector<std::pair<std::string, std::string>>& fields);  // name=value&…, escaped
std::string QueryField(const std::string& url, const std::string& name);        // its plain text; "" when there is none
inline double patience = 1;  // of all time limits: tests are in a hurry
void Frame();                // by the application's loop
bool Waiting();              // some request has no answer yet
}  // namespace Web
