#include "camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "draw_list.h"
#include "screen.h"
#include "world.h"
#include "world_state.h"

void Camera::sees(std::vector<std::string> layers) {
    hasLayers_ = true;
    layers_ = layers.empty() ? ~0u : 0;
    for (auto& layer : layers) layers_ |= 1u << WorldState::get().layer(layer);
}
bool Camera::seesWorld() const { return hasLayers_ || object().name() == "Main Camera"; }

glm::mat4 Camera::view() const {
    const auto& world = object().world();
    glm::mat4 eye(1);  // the camera's transform without its scale
    for (int i = 0; i < 3; ++i) eye[i] = glm::vec4(glm::normalize(vec3(world[i])), 0);
    eye[3] = world[3];
    const auto screen = Screen::size() / 2.f;
    const float pixels = (across > 0 ? std::min(screen.y, screen.x / across) : screen.y) / std::max(size, 1e-6f);
    return glm::scale(glm::translate(glm::mat4(1), {screen, 0}), {pixels, -pixels, 1}) * glm::inverse(eye);
}
vec2 Camera::toScreen(vec3 world) const { return vec2(view() * glm::vec4(world, 1)); }
vec3 Camera::toWorld(vec2 screen) const {
    const auto view = this->view();
    const float depth = (view * object().world()[3]).z;
    return vec3(glm::inverse(view) * glm::vec4(screen, depth, 1));
}

Camera* Camera::main() {
    auto* object = World::find("Main Camera");
    return object ? object->get<Camera>() : nullptr;
}

Camera* Camera::of(const Object& object) {
    for (auto* above = &object; above; above = above->parent())
        if (auto* camera = above->get<Camera>()) return camera;
    DrawList drawList;
    drawList.collect();
    for (auto* camera : drawList.cameras())
        if (camera->seesWorld() && camera->sees(object.layer())) return camera;
    return nullptr;
}
