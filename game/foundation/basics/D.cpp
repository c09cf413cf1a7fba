#include "game/foundation/basics/D.h"

#include "engine/scene/World.h"

using namespace Corvane;

void D::Write(Level level, Message message) { Engine::Log::Write(level, message.ToString({})); }

void D::Write(Level level, Message message, std::string_view sourceName) {
    const int64_t frame = Engine::World::Get().clock.FrameNumber();
    Engine::Log::Write(level, Engine::Format("{0} - {1}: {2}", frame, sourceName, message.ToString({})));
}

void D::Trace(Message message, const Engine::Object& object) {
    Engine::Log::Info(Engine::Format("{0}: {1}", object.Name(), message.ToString({})));
}

void D::PrintException(std::string_view type, std::string_view message) {
    Engine::Log::Warning(Engine::Format("{0}: {1}", type, message));
}

void D::Assert(bool condition, std::string_view message) {
    if (!condition) Error(message);
}
