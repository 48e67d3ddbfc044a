/*
 * Connects the cat house to the rest of the game in one call. It installs the two tables and the
 * player's module, registers the screens under their template names, and gives other features
 * their ways in: a source for the cat chooser and a set of hooks. The hooks reach the module and
 * the table through the global lookups at the time of a call, so they rely on the installations
 * made here.
 */
#include "core/SceneManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/cathouse/CatHouseKizunaLoader.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cathouse/CatHouseSteps.h"
#include "game/cathouse/screen/AlbumPanel.h"
#include "game/cathouse/screen/BuffHintPanel.h"
#include "game/cathouse/screen/CatPhotoView.h"
#include "game/cathouse/screen/DressRoomPanel.h"
#include "game/cathouse/screen/ExitConfirmPanel.h"
#include "game/cathouse/screen/ExpandPanel.h"
#include "game/cathouse/screen/FeedSelectPanel.h"
#include "game/cathouse/screen/InvitePanel.h"
#include "game/cathouse/screen/KizunaPanel.h"
#include "game/cathouse/screen/LitterPanel.h"
#include "game/cathouse/screen/NickNamePanel.h"
#include "game/cathouse/screen/NotePanel.h"
#include "game/cathouse/screen/SecretPanel.h"
#include "game/cathouse/screen/StoryPanel.h"
#include "game/cathouse/screen/TakePhotoPanel.h"
#include "game/cathouse/screen/TripEquipPanel.h"
#include "game/cathouse/screen/TripPanel.h"
#include "game/cathouse/screen/TripVolumnPanel.h"
#include "game/cats/CatHouseHooks.h"
#include "ui/menus/UIConstant.h"

void InstallCatHouse() {
    GameDataManager::Install<CatHouseLoader>();
    GameDataManager::Install<CatHouseKizunaLoader>();
    // Installed as the derived class, though its state is declared in CatHouses; code that needs
    // the state alone can ask for that base.
    PlayerDataManager::Install<CatHousePlayerData>();
    // The names are plain strings that the compiler can't compare with the classes, so a renamed
    // panel needs its string checked by hand.
    Templates::Register<CatHouseMenu>("CatHouseMenu");
    Templates::Register<ExpandPanel>("ExpandPanel");
    Templates::Register<InvitePanel>("InvitePanel");
    Templates::Register<FeedSelectPanel>("FeedSelectPanel");
    Templates::Register<BuffHintPanel>("BuffHintPanel");
    Templates::Register<KizunaPanel>("KizunaPanel");
    Templates::Register<NotePanel>("NotePanel");
    Templates::Register<SecretPanel>("SecretPanel");
    Templates::Register<StoryPanel>("StoryPanel");
    Templates::Register<NickNamePanel>("NickNamePanel");
    Templates::Register<LitterPanel>("LitterPanel");
    Templates::Register<TripPanel>("TripPanel");
    Templates::Register<DressRoomPanel>("DressRoomPanel");
    Templates::Register<TripEquipPanel>("TripEquipPanel");
    Templates::Register<TripStoragePanel>("TripStoragePanel");
    Templates::Register<TripVolumnPanel>("TripVolumnPanel");
    Templates::Register<ExitConfirmPanel>("ExitConfirmPanel");
    Templates::Register<TakePhotoPanel>("TakePhotoPanel");
    Templates::Register<AlbumPanel>("AlbumPanel");
    Templates::Register<CatPhotoView>("CatPhotoView");
    // Residents() is called here, during installation, and its result is what the chooser keeps
    // for this kind of menu.
    ChooseACatMenu::SetSource(PickCatSrcType::MenuType_CatHouse, ExpandPanel::Residents());
    // Filled by position: count love, save love, ask whether a cat can be played with, open the
    // dressing room. Reordering the members of catHouseHooks means reordering these. They capture
    // nothing, so no module or player is held between calls.
    catHouseHooks = {
        [](int catId, bool isBrush, int times) { Data<CatHousePlayerData>().CountLove(catId, isBrush, times); },
        [](int catId) { return Data<CatHousePlayerData>().SaveLove(catId); },
        [](int catId) {
            // A cat that isn't in the table yields null, and the answer is then false.
            const auto* cat = Table<CatHouseLoader>().id2CatDic.Find(catId);
            return cat && cat->TryPlayble();
        },
        [](int catId) { SceneManager::GetInstance().OpenAnew(UIConstant::UI_Menu_CatHouse, {CatHouseMenu::Panel::dressRoom, catId}); },
    };
    AddCatHouseSteps();
}
