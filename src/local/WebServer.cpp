/*
 * Answers HTTP requests from the game's own loop, with no thread of its own. Poll takes in new
 * connections, lets Serve move each as far as it will go, and then drops the closed ones. Serve
 * collects bytes until Parse finds a whole request, asks Answer for the reply once, and sends it
 * over as many polls as it takes before closing. The handlers lie in one static map, so all
 * servers of the process share them. The handles must be non-blocking, or one slow client would
 * hold up the frame.
 */
#include "local/WebServer.h"

#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <optional>
#include <sstream>

#include "lib/Log.h"
#include "lib/Utf8.h"

namespace {
std::map<std::string, WebServer::Handler>& Handlers() {
    static std::map<std::string, WebServer::Handler> handlers;
    return handlers;
}

std::string Decode(const std::string& text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        int code = 0;
        // Both characters must be hexadecimal digits, which the end pointer proves: "%2F" becomes
        // "/", while "%4x" and a "%4" at the end stay as they are.
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(&text[i + 1], &text[i + 3], code, 16).ptr == &text[i + 3]) {
            plain += static_cast<char>(code);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

void ReadFields(const std::string& text, std::map<std::string, std::string>& fields) {
    std::istringstream parts(text);
    for (std::string part; std::getline(parts, part, '&');) {
        // The text is split before it is decoded, so an encoded "&" or "=" stays inside its value:
        // "a=1%262" gives "1&2". A part without "=" becomes a field with an empty value, and a
        // repeated name keeps its last value.
        const auto sign = part.find('=');
        fields[Decode(part.substr(0, sign))] = sign == std::string::npos ? "" : Decode(part.substr(sign + 1));
    }
}

// Nothing until the request has come whole.
std::optional<WebServer::Request> Parse(const std::string& received) {
    const auto end = received.find("\r\n\r\n");
    if (end == std::string::npos) return std::nullopt;
    WebServer::Request request;
    std::istringstream head(received.substr(0, end));
    std::string target, line;
    head >> request.method >> target;
    // Drops the rest of the request line, so that the loop below starts with the first header.
    std::getline(head, line);
    while (std::getline(head, line)) {
        const auto colon = line.find(':');
        if (colon == std::string::npos) continue;
        // Skips the colon and the one space after it. The minimum keeps `substr` from throwing
        // when the line ends at the colon.
        std::string value = line.substr(std::min(line.size(), colon + 2));
        if (!value.empty() && value.back() == '\r') value.pop_back();
        request.headers[Utf8::Lower(line.substr(0, colon))] = value;
    }
    // A missing header reads as an empty text and so as length 0, which makes a request without a
    // body complete at its blank line.
    const std::size_t length = std::strtoul(request.headers["content-length"].c_str(), nullptr, 10);
    if (received.size() < end + 4 + length) return std::nullopt;
    request.body = received.substr(end + 4, length);
    const auto question = target.find('?');
    request.path = Decode(target.substr(0, question));
    if (question != std::string::npos) ReadFields(target.substr(question + 1), request.fields);
    // The form is read after the query, so its value wins where both have a field of the same
    // name.
    if (request.headers["content-type"].starts_with("application/x-www-form-urlencoded")) ReadFields(request.body, request.fields);
    return request;
}
}  // namespace

void WebServer::On(const std::string& path, Handler handler) { Handlers()[path] = std::move(handler); }

WebServer::~WebServer() {
    for (const auto& client : clients_) close(client->handle);
}

void WebServer::Poll() {
    for (int handle = listener_.Accept(); handle >= 0; handle = listener_.Accept())
        clients_.push_back(std::make_unique<Client>(Client{handle, "", ""}));
    for (const auto& client : clients_) Serve(*client);
    // Serve marks a closed client with handle -1. They are removed only here, after the loop,
    // because erasing during it would upset the iteration.
    std::erase_if(clients_, [](const auto& client) { return client->handle < 0; });
}

void WebServer::Serve(Client& client) {
    char buffer[65536];
    ssize_t got = 0;
    while (!client.answered && (got = recv(client.handle, buffer, sizeof buffer, 0)) > 0) client.received.append(buffer, static_cast<std::size_t>(got));
    // Parse starts from the beginning of all bytes received so far at each poll, until the request
    // is whole. `answered` then stops further reading, so a connection carries one request.
    if (const auto request = client.answered ? std::nullopt : Parse(client.received)) {
        client.answered = true;
        // While `down` is set, the reply is an empty text: nothing is sent and the connection
        // closes at once. An empty optional is different: the client is kept open and silent, and
        // its handle is closed only by the destructor.
        const auto answer = down ? "" : Answer(*request);
        client.silent = !answer;
        client.sent = answer.value_or("");
    }
    if (client.silent) return;
    while (!client.sent.empty() && (got = send(client.handle, client.sent.data(), client.sent.size(), MSG_NOSIGNAL)) > 0) client.sent.erase(0, static_cast<std::size_t>(got));
    // Here `got` is 0 because the other side closed before its request was whole. Once answered,
    // `got` no longer comes from `recv`, hence the second condition.
    const bool gone = got == 0 && !client.answered;
    if (gone || (client.answered && client.sent.empty())) {
        close(client.handle);
        client.handle = -1;
    }
}

std::optional<std::string> WebServer::Answer(const Request& request) {
    // The path is noted before a handler is sought, so requests that end in 404 are listed too.
    asked.push_back(request.path);
    const Handler* fitting = nullptr;
    for (const auto& [path, handler] : Handlers())  // in order, so a longer path comes after the shorter one
        if (request.path.starts_with(path)) fitting = &handler;
    Reply reply{404, "", "text/plain"};
    if (fitting) {
        // This status stands if the handler fails before it returns a reply of its own.
        reply.status = 500;
        Guard("WebServer", [&] { reply = (*fitting)(request); });
    }
    // Runs after the handler and before the text is built, so a changed body still gets the right
    // Content-Length, and status 0 can silence the reply.
    if (onTheWay) onTheWay(request, reply);
    if (reply.status == 0) return std::nullopt;
    return "HTTP/1.1 " + std::to_string(reply.status) + " -\r\nContent-Type: " + reply.type + "\r\nContent-Length: " + std::to_string(reply.body.size()) +
           (reply.modified.empty() ? "" : "\r\nLast-Modified: " + reply.modified) + "\r\nConnection: close\r\n\r\n" + reply.body;
}
