/*
 * Searches typed texts for banned words and reports the result by callback. LoadGameObjectData
 * fills the word list from the table, FindIn searches it, and TextCheck_Async turns the find into
 * one of two callbacks before it returns. The helpers in Utils stand apart from this path: one
 * signs a list of parameters, the other posts them as a form.
 */
#include "game/texts/TextCheckApi.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/Features.h"
#include "lib/Digest.h"
#include "lib/Log.h"
#include "lib/Utf8.h"

void BannedTextLoader::LoadGameObjectData(const Json& data) {
    // A second load replaces the list, so a pointer that FindIn gave out earlier must not be used
    // after it.
    words_.clear();
    for (const auto& [key, row] : Rows(data, "banned").members())
        if (const std::string word = Utf8::Lower(row["text"].str()); !word.empty()) words_.push_back(word);  // an empty one would refuse every text
    Log::Info("BannedTextLoader::Count:" + std::to_string(words_.size()));
}

// Both sides are in small letters, and a word also counts inside a longer one: "cat" is found in
// "Concatenate". With several matches the order of the table decides, not the place in the text.
const std::string* BannedTextLoader::FindIn(const std::string& text) const {
    const std::string lower = Utf8::Lower(text);
    const auto found = std::find_if(words_.begin(), words_.end(), [&](const std::string& word) { return lower.find(word) != std::string::npos; });
    return found == words_.end() ? nullptr : &*found;
}

void TextCheckApi::TextCheck_Async(const std::string& content, const std::function<void()>& successCall, const FailCall& failCall) {
    const auto* table = FindTable<BannedTextLoader>();
    // Without a table the word stays null, which takes the same way as a text with no match.
    if (const std::string* word = table ? table->FindIn(content) : nullptr) {
        Log::Info("TextCheckApi::TextCheck_Async: " + content + " - " + *word);
        if (failCall) failCall(RequestCall::fail);
    } else if (successCall) {
        successCall();
    }
}

void TextCheckApi::TextCheck(const std::string&, const std::function<void()>& successCall, const FailCall&) {
    Log::Info("TextCheckApi: 敏感词检测已禁用，直接通过");
    if (successCall) successCall();
}

// The parameters come by value because they are sorted here, by key and then by value, so the
// caller's order doesn't change the signature. {b: 2, a: 1} with the key "k" is hashed as "a1b2k".
// A method other than SM3, in any letter case, gives MD5.
std::string TextCheckApi::Utils::genSignature(const std::string& secretKey, Parameters parameters, const std::string& signatureMethod) {
    std::sort(parameters.begin(), parameters.end());
    std::string text;
    for (const auto& [key, value] : parameters) text += key + value;
    return Utf8::Lower(signatureMethod) == "sm3" ? Digest::Sm3(text + secretKey) : Digest::Md5(text + secretKey);
}

void TextCheckApi::Utils::doPost(const std::string& url, const Parameters& parameters, int timeOutInMillisecond, const Owner& owner,
                                 std::function<void(const std::string* reply)> answer) {
    Web::Request request;
    request.url = url;
    request.form = parameters;
    // Whole seconds, rounded up and at least one: 1500 ms become 2, and 0 becomes 1.
    request.timeout = std::max(1, (timeOutInMillisecond + 999) / 1000);
    // Any status but 200 arrives as null. The body still belongs to the reply, so the callback
    // copies what it wants to keep.
    Web::Send(owner, request, [answer = std::move(answer)](const Web::Answer& reply) { answer(reply.status == 200 ? &reply.body : nullptr); });
}

void InstallTexts() { GameDataManager::Install<BannedTextLoader>(); }
