// Whether a text that the player has typed may be shown to others: asked before it goes to the server. The words stand in a table.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "engine/Web.h"

class BannedTextLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::BannedText;
    void LoadGameObjectData(const Json& data) override;
    const std::vector<std::string>& GetBannedText() const { return words_; }  // in small letters
    const std::string* FindIn(const std::string& text) const;                 // the first banned word in it, whatever its letters' size

private:
    std::vector<std::string> words_;
};

namespace TextCheckApi {
enum class RequestCall { success = 0, fail = 1, error = 2, netError = 3 };
using FailCall = std::function<void(RequestCall)>;

// Exactly one of the two has run when it returns.
void TextCheck_Async(const std::string& content, const std::function<void()>& successCall, const FailCall& failCall);
void TextCheck(const std::string& content, const std::function<void()>& successCall, const FailCall& failCall);  // lets everything pass

// For a service that judges texts: none is asked today.
namespace Utils {
using Parameters = std::vector<std::pair<std::string, std::string>>;
std::string genSignature(const std::string& secretKey, Parameters parameters, const std::string& signatureMethod = "MD5");  // or "SM3"
void doPost(const std::string& url, const Parameters& parameters, int timeOutInMillisecond, const Owner& owner,
            std::function<void(const std::string* reply)> answer);  // null when none came
}  // namespace Utils
}  // namespace TextCheckApi
