#include "engine/path/PathFinder.h"

#include <utility>

#include "engine/base/Time.h"
#include "engine/path/NavMesh.h"

namespace engine {

void Seeker::StartPath(Vector3 start, Vector3 end, PathCallback done) {
    PathFinder::requests_.push_back({start, end, std::move(done), Time::FrameCount()});
}

void PathFinder::OnFrame() {
    while (active_.get() == this && IsSearching() &&
           requests_.front().frame != Time::FrameCount()) {
        const Request request = std::move(requests_.front());
        requests_.pop_front();
        const auto path = std::make_shared<Path>();
        path->error = !data || !data->FindPath(request.start, request.end, path->vectorPath);
        request.done(path);  // if it throws, the others get their answers in the next frame
    }
}

}  // namespace engine
