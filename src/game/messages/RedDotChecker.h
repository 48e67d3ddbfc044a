// On a badge: seen while one of its messages is there and the feature behind it is unlocked.
//
//     <Image name="RD" sprite="ui/red_dot" raycast="no"><With component="RedDotChecker" m_ls_MessageType="RD_7#, RD_16#"/></Image>
#pragma once
#include <string>
#include <vector>

#include "engine/GameObject.h"

class RedDotChecker : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;                    // names a kind of message that there isn't
    void OnEnable() override;
    void OnDisable() override;
    bool NeedShowRD() const;

private:
    void TryShowRD() const;
    std::vector<std::string> m_ls_MessageKey;    // whole keys
    std::vector<std::string> m_ls_MessageType;   // written like keys; the type counts
};
