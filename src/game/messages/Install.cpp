/*
 * Puts the message manager, the key store and the message table in place, along with the entry
 * queue's general steps and two template components; MessageManager's GetInstance and Store throw
 * as long as theirs is missing.
 */
#include "core/GameManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/messages/EntryQueue.h"
#include "game/messages/HorBarUtil.h"
#include "game/messages/MessageLoader.h"
#include "game/messages/MessageManager.h"
#include "game/messages/PlayerMessageData.h"
#include "game/messages/RedDotChecker.h"

void InstallMessages() {
    GameManager::Install<MessageManager>();
    PlayerDataManager::Install<PlayerMessageData>();
    GameDataManager::Install<MessageLoader>();
    EntryQueue::Install();
    Templates::Register<HorBarUtil>("HorBarUtil");
    Templates::Register<RedDotChecker>("RedDotChecker");
}
