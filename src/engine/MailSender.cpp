/*
 * Builds a MIME mail of a text part and attachments, and hands it to an SMTP server with libcurl,
 * blocking until the transfer ends. The unique_ptrs keep handle, lists and parts alive past
 * curl_easy_perform, since curl copies option strings but not lists or MIME trees.
 */
#include "engine/MailSender.h"

#include <curl/curl.h>

#include <memory>
#include <stdexcept>

#include "lib/Base64.h"

void MailSender::Send(const Mail& mail, const std::string& host, int port) {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle(curl_easy_init(), curl_easy_cleanup);
    // curl_easy_setopt is variadic and converts nothing, so numbers must arrive as long: hence 1L
    // and the casts.
    const auto set = [&handle](CURLoption option, auto value) { curl_easy_setopt(handle.get(), option, value); };
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> people(curl_slist_append(nullptr, mail.to.c_str()), curl_slist_free_all), headers(nullptr, curl_slist_free_all);
    for (const std::string& header : {"From: " + mail.from, "To: " + mail.to, "Subject: =?utf-8?B?" + Base64::Encode(mail.title) + "?="})
        headers.reset(curl_slist_append(headers.release(), header.c_str()));

    const std::unique_ptr<curl_mime, decltype(&curl_mime_free)> parts(curl_mime_init(handle.get()), curl_mime_free);
    const auto add = [&parts](const std::string& data) {
        curl_mimepart* part = curl_mime_addpart(parts.get());
        curl_mime_data(part, data.data(), data.size());
        curl_mime_encoder(part, "base64");
        return part;
    };
    // Base64 keeps the UTF-8 text and the raw attachment bytes within what SMTP carries, with
    // short lines.
    curl_mime_type(add(mail.body), "text/plain; charset=utf-8");
    for (const Attachment& attachment : mail.attachments) curl_mime_filename(add(attachment.bytes), attachment.name.c_str());

    set(CURLOPT_URL, ("smtp://" + host + ":" + std::to_string(port)).c_str());
    set(CURLOPT_USE_SSL, static_cast<long>(mail.password.empty() ? CURLUSESSL_TRY : CURLUSESSL_ALL));
    set(CURLOPT_MAIL_FROM, mail.from.c_str());
    set(CURLOPT_MAIL_RCPT, people.get());
    set(CURLOPT_HTTPHEADER, headers.get());
    set(CURLOPT_MIMEPOST, parts.get());
    // With a password, CURLUSESSL_ALL above makes the transfer fail rather than log in
    // unencrypted; without one there is no login.
    if (!mail.password.empty()) {
        set(CURLOPT_USERNAME, mail.from.c_str());
        set(CURLOPT_PASSWORD, mail.password.c_str());
    }
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, 5L);                // whoever sends it waits
    set(CURLOPT_TIMEOUT, 60L);
    if (const CURLcode result = curl_easy_perform(handle.get())) throw std::runtime_error("the mail isn't sent: " + std::string(curl_easy_strerror(result)));
}
