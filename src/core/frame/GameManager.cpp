#include "core/frame/GameManager.h"

#include "core/Doors.h"
#include "core/frame/Manager.h"
#include "core/frame/Updater.h"

namespace game {

GameManager::GameManager() {
    if (Doors::managers != nullptr) allManagers_ = Doors::managers();
}

void GameManager::Init() {
    if (isInit_) return;
    for (IManager* manager : allManagers_) manager->Init(*this);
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
