#pragma once

struct SDL_Window;

/// The stadium and the game's name, as the loading screen shows them: in the window at once, long before OpenGL is
/// there to draw anything. The desktop keeps the picture, so nobody has to draw it again.
namespace splash {
void show(SDL_Window& window);
/// Once the game draws: a window that grows must not show it at its edges.
void end(SDL_Window& window);
}   // namespace splash
