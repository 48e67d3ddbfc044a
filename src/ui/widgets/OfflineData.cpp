/*
 * Takes a flat list of the layout, the active state and the child count of each node that Walk
 * visits, and writes it back on demand. ResetProp goes by the last BindData, and nodes destroyed
 * since are passed over.
 */
#include "ui/widgets/OfflineData.h"

#include "data/ObjectManager.h"

void OfflineData::BindData() {
    m_AllPoint.clear();
    Object().Walk([this](GameObject& node) {
        m_AllPoint.push_back({&node, node.ChildCount(), node.ActiveSelf(), node.AnchorMin(), node.AnchorMax(), node.Pivot(), node.AnchoredPosition(), node.SizeDelta(),
                              node.LocalScale(), node.Rotation()});
    });
}

void OfflineData::ResetProp() {
    for (const Point& point : m_AllPoint) {
        if (!point.node) continue;
        GameObject& node = *point.node;
        node.SetAnchors(point.anchorMin, point.anchorMax);
        node.SetPivot(point.pivot);
        node.SetSizeDelta(point.sizeDelta);
        node.SetAnchoredPosition(point.position);
        node.SetLocalScale(point.scale);
        node.SetRotation(point.rotation);
        node.SetActive(point.active);
        const std::vector<GameObject*> children = node.Children();
        // Additions are told by their index: with 2 children recorded and 5 now, those at 2, 3 and
        // 4 are looked at.
        for (std::size_t i = static_cast<std::size_t>(point.childCount); i < children.size(); ++i)
            if (!ObjectManager::GetInstance().IsObjectManagerCreat(*children[i])) children[i]->Destroy();
    }
}
