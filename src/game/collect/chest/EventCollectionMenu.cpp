/*
 * Shows all chest stories as cards, and those already seen can be played again. On entering, the
 * player's count is compared with the one saved at the last visit to mark the new cards, and then
 * it is saved in its place. The cards are built before the entrance animation, which unfolds the
 * first of them one by one.
 */
#include "game/collect/chest/EventCollectionMenu.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "game/collect/chest/ChestEventData.h"
#include "game/collect/chest/ChestEventMenuManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char *seen = "Player_Prefs_Key_Collection", *lastSeen = "CheckedChestEventID";
}  // namespace


void EventCollectionMenu::DoOnEntering(const Args&) {
    const int unlocked = Data<ChestEventPlayerData>().GetEventId();
    const std::string saved = PlayerPrefabsUtil::GetPlayerData(seen);
    Need("ChestEventMenu").SetActive(false);
    // With 3 saved and 5 unlocked, cards 4 and 5 are marked new. When nothing is saved, both
    // numbers are the same and no card is. The old value must be read before the next line writes
    // over it.
    InitChestEventCards(unlocked, saved.empty() ? unlocked : MyJsonUtils::readInt(Json::parse(saved), lastSeen, unlocked));
    PlayerPrefabsUtil::SavePlayerData(seen, Json::object({{lastSeen, unlocked}}).dump());
    // Whole numbers, rounded down: 3 of 12 gives 25%, 1 of 3 gives 33%. An empty table gives 0
    // instead of a division by zero.
    Need<Text>("Content/Percent/Text").SetText(std::to_string(Table<ChestEventLoader>().GetCount() ? unlocked * 100 / Table<ChestEventLoader>().GetCount() : 0) + "%");
    Need<ScrollView>("Content/List").SetProgress(0);
}

void EventCollectionMenu::InitChestEventCards(int unlocked, int checked) {
    GameObject& list = *Need<ScrollView>("Content/List").content;
    // The old cards go at once, as DoEnteringAnimation later takes the list's children in order.
    for (GameObject* old : list.Children()) old->DestroyNow();
    for (const auto& [id, event] : Table<ChestEventLoader>().events) {
        GameObject& card = *Templates::Instantiate("Collect/ChestEventCard", &list);
        const bool isSeen = id <= unlocked;
        card.Need<Button>().interactable = isSeen;
        card.Need("Pic").SetActive(isSeen);
        card.Need("New").SetActive(isSeen && id > checked);
        // A card not yet seen stays without picture and action, its button switched off.
        if (!isSeen) continue;
        card.Need<Image>("Pic").SetSprite(ResManager::GetSprite(ResType::ChestEvent, event.eventImgID));
        // `event` refers to the entry in the loader's map, and the menu keeps its address too, so
        // the table must not be loaded again while these cards exist.
        card.Need<Button>().OnClick(this, [this, &card, &event = event] {
            card.Need("New").SetActive(false);
            Need<ChestEventMenuManager>("ChestEventMenu").ShowMenu(event);
        });
    }
}

void EventCollectionMenu::DoEnteringAnimation(std::function<void()> onComplete) {
    UIBase::DoEnteringAnimation(std::move(onComplete));
    // Card i starts after 0.25 + 0.07 * i seconds, the ninth at 0.81. The cards after it simply
    // stand there at full width.
    constexpr std::size_t most = 9;
    const auto cards = Need<ScrollView>("Content/List").content->Children();
    for (std::size_t i = 0; i < cards.size() && i < most; ++i) {
        cards[i]->SetLocalScale({0, 1});
        Sequence(cards[i]).Wait(0.25f + 0.07f * static_cast<float>(i)).Append(Tween::ScaleX(*cards[i], 1.2f, 0.15f)).Append(Tween::ScaleX(*cards[i], 0.8f, 0.1f)).Append(Tween::ScaleX(*cards[i], 1, 0.1f));
    }
}
