/*
 * Keeps its own object visible exactly while one of the messages listed in its fields is raised
 * and unlocked. The answer is worked out afresh when the component is enabled and again at each
 * GameMessage_RD event, so no result is stored between checks. OnDisable unregisters with the same
 * event and owner that OnEnable used.
 */
#include "game/messages/RedDotChecker.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"
#include "ui/menus/StoryHooks.h"
#include "ui/widgets/UITools.h"

void RedDotChecker::Fields(FieldVisitor& field) {
    field("m_ls_MessageKey", m_ls_MessageKey);
    field("m_ls_MessageType", m_ls_MessageType);
}

void RedDotChecker::OnCreate() {
    for (const auto* entries : {&m_ls_MessageKey, &m_ls_MessageType})
        for (const std::string& entry : *entries)
            if (!MessageManager::GetMessage(entry)) Log::Error("RedDotChecker: there is no message " + entry);
}
void RedDotChecker::OnEnable() {
    TryShowRD();
    QEventSystem::GetInstance().Register(ClientMessageConst::GameMessage_RD, this, [this](int, const Json&) { TryShowRD(); });
}
void RedDotChecker::OnDisable() { QEventSystem::GetInstance().UnRegister(ClientMessageConst::GameMessage_RD, this); }

void RedDotChecker::TryShowRD() const { CommonUtils::SetCanvasShow(Object(), NeedShowRD()); }

bool RedDotChecker::NeedShowRD() const {
    const MessageManager& manager = MessageManager::GetInstance();
    // An entry counts if it names a message, the manager has it raised and its FuncKey isn't
    // locked. An unknown name is passed over, having been logged by OnCreate, and two empty lists
    // give false.
    const auto lit = [](const std::vector<std::string>& entries, const auto& raised) {
        return std::any_of(entries.begin(), entries.end(), [&](const std::string& entry) {
            const auto message = MessageManager::GetMessage(entry);
            return message && raised(*message) && !storyHooks.isLocked(message->FuncKey());
        });
    };
    return lit(m_ls_MessageKey, [&](const BaseClientMessage& message) { return manager.CheckMessageKey(message.GetMessageKey()); }) ||
           lit(m_ls_MessageType, [&](const BaseClientMessage& message) { return manager.CheckRedDotMessageType(message.MessageType()); });
}
