#include "progression/notices/InGameNotifier.h"

#include "shared/services/Clips.h"
#include "shell/SceneManager.h"

#include <algorithm>

NoticeBanner::NoticeBanner(const Notice& notice) : Screen("NoticeBanner", Layer::Toast) {
    constexpr double Stays = 4, Leaves = 0.5;
    text = notice.text;
    sign = notice.sign;
    points = notice.points;
    level = notice.level;
    later("Leave", Stays, [this] { leaving = true; });
    later("Hide", Stays + Leaves, [this] { destroy(); });
}

void InGameNotifier::Show(Notice notice) { notices.push_back(std::move(notice)); }

bool InGameNotifier::isGoodMoment() {
    auto& scene = SceneManager::GetCurrentSceneName();
    bool isInside =
        !scene.empty() && scene != SceneManager::splashSceneName && scene != SceneManager::loginSceneName;
    return isInside && !sceneManager().isLeaving() &&
           std::ranges::none_of(::app().screens(), [](auto* screen) { return screen->layer > Layer::Toast; });
}

void InGameNotifier::frame() {
    if (notices.empty() || banner || !isGoodMoment()) return;
    banner = &make<NoticeBanner>(notices.front());
    notices.pop_front();
    playClip(banner->level > 0 ? Clip::LevelIngame : Clip::RewardActivated);
}
