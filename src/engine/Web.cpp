/*
 * Carries web requests along without blocking, using one curl multi handle and one list of
 * transfers that all calls share. Web::Send sets up a curl handle, registers it and returns at
 * once, so the callback is never called from inside it. Nothing moves until Web::Frame runs: it
 * drops transfers whose owner has ended, lets curl do what it can right now, reports progress and
 * hands over the answers that are complete. No lock guards the list, so sending and Frame belong
 * on the same thread.
 */
#include "engine/Web.h"

#include <curl/curl.h>

#include <algorithm>
#include <memory>
#include <sstream>

#include "lib/Log.h"

namespace {
constexpr std::size_t largestBody = 256 << 20;

// Lives on the heap because curl keeps raw pointers to it and to its text; its address must hold
// while the list grows or shrinks.
struct Transfer {
    Owner owner;
    std::function<void(const Web::Answer&)> callback;
    std::function<void(float)> progress;
    Web::Answer answer;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    curl_mime* upload = nullptr;
    // curl does not copy the posted text, so it has to stay here unchanged until the transfer
    // ends.
    std::string posted;
    // Each of these calls accepts null, so a transfer without headers or upload needs no special
    // case. The handle must have left the multi handle before this runs.
    ~Transfer() {
        curl_mime_free(upload);
        curl_slist_free_all(headers);
        curl_easy_cleanup(handle);
    }
};
std::vector<std::unique_ptr<Transfer>> transfers;

CURLM* Multi() {
    static CURLM* multi = [] {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        return curl_multi_init();
    }();
    return multi;
}

// curl calls this for each piece of the body. Returning less than was offered makes curl abort
// with a write error, which then reaches the callback as the answer's error.
std::size_t Receive(char* data, std::size_t size, std::size_t count, void* target) {
    auto& body = static_cast<Transfer*>(target)->answer.body;
    if (body.size() + size * count > largestBody) return 0;
    body.append(data, size * count);
    return size * count;
}

void TellProgress(const Transfer& transfer) {
    curl_off_t length = 0, done = 0;
    curl_easy_getinfo(transfer.handle, transfer.upload ? CURLINFO_CONTENT_LENGTH_UPLOAD_T : CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    curl_easy_getinfo(transfer.handle, transfer.upload ? CURLINFO_SIZE_UPLOAD_T : CURLINFO_SIZE_DOWNLOAD_T, &done);
    // The length is 0 or -1 while it is unknown, and then nothing is reported. With 50 of 200
    // bytes done the callback gets 0.25.
    if (length > 0) Guard("web progress", [&] { transfer.progress(static_cast<float>(done) / static_cast<float>(length)); });
}
}  // namespace

std::string Web::Escape(const std::string& text) {
    const std::unique_ptr<char, decltype(&curl_free)> escaped(curl_easy_escape(nullptr, text.c_str(), static_cast<int>(text.size())), curl_free);
    return escaped.get();
}
// For example, a=1 and b="x y" give "a=1&b=x%20y".
std::string Web::Form(const std::vector<std::pair<std::string, std::string>>& fields) {
    std::string text;
    for (const auto& [name, value] : fields) text += (text.empty() ? "" : "&") + Escape(name) + "=" + Escape(value);
    return text;
}
std::string Web::QueryField(const std::string& url, const std::string& name) {
    const auto question = url.find('?');
    if (question == std::string::npos) return "";
    // Cuts out what lies between '?' and '#': in "x?a=1&b=2#c" these are at 1 and 9, so 7
    // characters remain, "a=1&b=2". Without a '#' the count becomes huge and substr stops at the
    // end of the text.
    std::istringstream fields(url.substr(question + 1, url.find('#', question) - question - 1));
    for (std::string field; std::getline(fields, field, '&');) {
        if (!field.starts_with(name + "=")) continue;
        int size = 0;
        // A length of 0 tells curl to measure the text itself. The first field that matches wins,
        // and a '+' in it stays a plus.
        const std::unique_ptr<char, decltype(&curl_free)> plain(curl_easy_unescape(nullptr, field.c_str() + name.size() + 1, 0, &size), curl_free);
        return std::string(plain.get(), static_cast<std::size_t>(size));
    }
    return "";
}

void Web::Send(const Owner& owner, const Request& request, std::function<void(const Answer&)> callback) {
    // The temporary is copied and then destroyed, so its curl pointers must still be null here, or
    // they would be freed twice.
    auto transfer = std::make_unique<Transfer>(Transfer{owner, std::move(callback), request.progress, {}, nullptr, nullptr, nullptr, {}});
    CURL* handle = transfer->handle = curl_easy_init();
    curl_easy_setopt(handle, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    // 0 stays 0, which curl takes as no limit; then only the low-speed rule below ends a stalled
    // transfer.
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout * 1000 * patience));
    // At least 1, since 0 would bring back curl's own long default.
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS, std::max(1L, static_cast<long>(10'000 * patience)));  // else a network that swallows all holds it for minutes
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, std::max(1L, static_cast<long>(30 * patience)));
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, transfer.get());
    curl_easy_setopt(handle, CURLOPT_PRIVATE, transfer.get());
    for (const auto& [name, value] : request.headers) transfer->headers = curl_slist_append(transfer->headers, (name + ": " + value).c_str());
    if (!request.json.empty()) transfer->headers = curl_slist_append(transfer->headers, "Content-Type: application/json");
    transfer->headers = curl_slist_append(transfer->headers, "Expect:");  // a long body goes at once, not after a second's silence
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer->headers);
    // A file goes before JSON, and JSON before form fields. With none of them curl sends a plain
    // GET.
    if (!request.file.empty()) {
        transfer->upload = curl_mime_init(handle);
        curl_mimepart* part = curl_mime_addpart(transfer->upload);
        curl_mime_name(part, "file");
        curl_mime_filedata(part, request.file.c_str());
        curl_easy_setopt(handle, CURLOPT_MIMEPOST, transfer->upload);
    } else if (!request.json.empty() || !request.form.empty()) {
        transfer->posted = request.json.empty() ? Form(request.form) : request.json;
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE, static_cast<long>(transfer->posted.size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, transfer->posted.c_str());
    }
    curl_multi_add_handle(Multi(), handle);
    transfers.push_back(std::move(transfer));
}

bool Web::Waiting() { return !transfers.empty(); }

void Web::Frame() {
    if (transfers.empty()) return;
    std::vector<std::unique_ptr<Transfer>> ended;  // destroyed last: what a callback holds may send something when it is let go
    // An ended owner's request is dropped without an answer. Its handle must leave the multi
    // handle before the transfer is destroyed.
    std::erase_if(transfers, [&](auto& transfer) {
        if (transfer->owner.Alive()) return false;
        curl_multi_remove_handle(Multi(), transfer->handle);
        ended.push_back(std::move(transfer));
        return true;
    });
    int running = 0, left = 0;
    curl_multi_perform(Multi(), &running);
    // Goes by index because a push_back may move the list. The owner is asked again since an
    // earlier callback may have ended it.
    for (std::size_t i = 0; i < transfers.size(); ++i)  // a callback may send more
        if (transfers[i]->progress && transfers[i]->owner.Alive()) TellProgress(*transfers[i]);
    while (const CURLMsg* message = curl_multi_info_read(Multi(), &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        // Result and handle are copied first: the message is no longer valid once its handle is
        // removed.
        const CURLcode result = message->data.result;
        CURL* handle = message->easy_handle;
        curl_multi_remove_handle(Multi(), handle);
        const auto place = std::find_if(transfers.begin(), transfers.end(), [&](const auto& one) { return one->handle == handle; });
        // Taken off the list before the callback runs, so the callback can send again and Waiting
        // no longer counts this one.
        const std::unique_ptr<Transfer> done = std::move(*place);
        transfers.erase(place);
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        done->answer.status = static_cast<int>(status);
        if (curl_header* date = nullptr; curl_easy_header(handle, "Last-Modified", 0, CURLH_HEADER, -1, &date) == CURLHE_OK) done->answer.modified = date->value;
        // A transport failure takes precedence; otherwise a status outside 200 to 299 becomes the
        // error, such as "HTTP 404", and the body is kept.
        if (result != CURLE_OK) done->answer.error = curl_easy_strerror(result);
        else if (!done->answer.Good()) done->answer.error = "HTTP " + std::to_string(status);
        if (done->owner.Alive()) Guard("web answer", [&] { done->callback(done->answer); });
    }
}
