// A scene's menus: one stack of open ones for each canvas. A menu is created on its first opening and used again.
//
// A scene derives its own: it registers the managers that live as long as the scene, and opens the first menu.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/BaseManager.h"
#include "lib/OrderedMap.h"
#include "ui/menus/UIBase.h"

enum class SceneBaseManagerKind { Adv = 0, AdvCardGame = 1, AutoAdv = 2, CardSkill = 3, Indoor = 4, Snack = 5, AdvGame = 6 };

class UIManager : public Component {
public:
    void InitData();                            // by the scene facade, once: the scene's managers, then its first menu

    // Whether the game has that menu yet. Pushing one that a later version brings tells the player so, and gives null.
    static bool HasMenu(const std::string& name);
    UIBase* PushUIPanel(const std::string& name, const Args& args);
    void PopTopUIPanelWithName(const std::string& name);
    void PopUntilPanel(const std::string& name, bool openOneIfNotExist);  // "": pops one
    void PopUIAndOpen(const std::string& oldName, const std::string& name, const Args& args);
    // Like a push; but a menu that shows already, perhaps below others, opens anew in their place.
    void OpenAnew(const std::string& name, const Args& args);
    void Close(UIBase& menu);
    UIBase* GetUIBase(const std::string& name);                           // created when needed
    UIBase* GetUIBaseWaithoutCreate(const std::string& name) const;
    bool ContainUIBase(const std::string& name) const { return GetUIBaseWaithoutCreate(name) != nullptr; }
    bool IsTopUIBase(const std::string& name) const;
    bool IsTop(const UIBase& menu) const;                                 // with nothing over it, on either canvas
    void PauseTopUIPanel_Main();
    void ResumeTopUIPanel_Main();
    void GoBack();                              // by the phone's own button; on the first menu it asks before it ends the game
    void TellNewData();                         // every open menu

    // The menu in which stories and tutorials play: below the others of its canvas, and on no stack.
    void PauseByTutorial();
    void PopTutorial();
    UIBase* GetTutorialMenu() const { return GetUIBaseWaithoutCreate("NewStoryMenu"); }

    template <class T>
    T* GetBaseManager(SceneBaseManagerKind kind) const { return dynamic_cast<T*>(FindManager(kind)); }  // null when there is none, or it is another class

    bool ShowMenu = false;                      // a menu covers the scene: its touch handling rests

protected:
    virtual void RegisterManager() {}
    virtual void SetUI() {}
    template <class T>
    void Register(SceneBaseManagerKind kind) { allManagerDict.Set(kind, ManagerEntry::Make<T>(Object())); }

private:
    struct Entry {
        Ref<UIBase> menu;
        Args args;
        std::optional<std::string> music = {};        // that played when another came over it
    };
    using Stack = std::vector<Entry>;
    Stack& Current();
    Stack* HoldingOnTop(const std::string& name);
    void Pop(Stack& stack);
    static UIBase* Top(const Stack& stack);
    UIBase* Top(UIBase::CanvasType canvas) const;
    static void Resume(Stack& stack);
    void OpenInstead(Stack& stack, const std::string& name, const Args& args);
    static void ShowUncovered(const Stack& stack);
    bool IsCovered(const UIBase& menu) const;
    void TellClosed();

    static Lock::Hold Show(UIBase& menu, const Args& args);
    static void Appear(UIBase& menu, Lock::Hold entering);
    IBaseManager* FindManager(SceneBaseManagerKind kind) const;

    Ref<GameObject> assistCanvas_;
    OrderedMap<SceneBaseManagerKind, ManagerEntry> allManagerDict;
    std::map<UIBase::CanvasType, Stack> UIStack;
    std::map<std::string, Ref<UIBase>> currentMenuDict;
    std::vector<Ref<UIBase>> closed_;           // since the stack was last in order
};
