// The table of in-game messages: how much each type matters, and with which pictures screens show it.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "data/GameDataManager.h"

struct BaseLoaderMessageData {
    std::string refId, priority;
    virtual ~BaseLoaderMessageData() = default;
};
struct AwardMessage : BaseLoaderMessageData {};
struct ClosedLoopMessage : BaseLoaderMessageData {
    std::string icon, text, prefab;   // a picture of ResType::IndoorIcon, its name, and the menu that a tap opens
};
struct HorizontalMessage : BaseLoaderMessageData {
    std::string text, prefab;         // the bar's title, of ResType::Lang_1
};
struct RedDotMessage : BaseLoaderMessageData {
    std::string btn;
};

class MessageLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Message;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck&) const override;
    // Null when that type has no row, or one of another kind.
    template <class Row = BaseLoaderMessageData>
    const Row* GetMessageData(const std::string& messageRefID) const {
        const auto row = allMessageList.find(messageRefID);
        return row == allMessageList.end() ? nullptr : dynamic_cast<const Row*>(row->second.get());
    }
    std::string GetPriority(const std::string& messageRefID) const;  // empty when it has no row; that comes first

private:
    std::map<std::string, std::unique_ptr<BaseLoaderMessageData>> allMessageList;
};
