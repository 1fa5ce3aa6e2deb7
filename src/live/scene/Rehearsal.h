#pragma once
// Before the count-in everything below an object is there at once, at its fullest, and built as if it were to be drawn. Then
// all letters are known and all buffers have their size: while somebody plays, nothing is made any more.
namespace Engine {
class Object;
}

namespace Rehearsal {
void Play(Engine::Object& stage, const Engine::Object& except);
}
