/*
 * Polls the link to the game server each frame once Refresh has taken on an address; OnCreate must
 * have run before GetInstance is called.
 */
#include "net/clientApp.h"

#include "net/Account.h"
#include "net/KbeConfigConst.h"

namespace {
Ref<clientApp> instance;
}

clientApp& clientApp::GetInstance() { return *instance; }
void clientApp::OnCreate() {
    instance = this;
    link.Register<Account>("Account");
}
void clientApp::OnFrame() {
    if (ready) link.Poll();
}
void clientApp::Refresh() {
    ip = KbeConfigConst::Server_Current.Server_IP;
    port = KbeConfigConst::Server_Current.Server_Port;
    ready = true;
}
