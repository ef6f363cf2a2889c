/*
 * Passes start, frame update and disposal on to a list of managers that it does not own.
 */
#include "core/frame/GameManager.h"

#include <utility>

#include "core/frame/Manager.h"
#include "core/frame/Updater.h"

namespace game {

void GameManager::Init(std::vector<IManager*> managers) {
    if (isInit_) return;
    allManagers_ = std::move(managers);
    for (IManager* manager : allManagers_) manager->Init(*this);
    // Reached only when every manager has started; after a throw no frame updates are subscribed.
    isInit_ = true;
    Updater::Instance().onUpdate.Add(engine::Action::To<&GameManager::OnUpdate>(this));
}

void GameManager::OnUpdate() {
    for (IManager* manager : allManagers_) manager->Update();
}

void GameManager::OnDestroy() {
    for (IManager* manager : allManagers_) manager->Dispose();
}

}  // namespace game
