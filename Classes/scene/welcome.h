#pragma once

namespace engine {
class Scene;
}

// The first scene until the game has its title: a fruit tree that can be shaken. Its files are in
// assets/welcome/; both go when the title comes.
engine::Scene* createWelcomeScene();
