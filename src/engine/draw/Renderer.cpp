/*
 * Turns the cameras of a draw list into OpenGL ES calls. Draw lets the batcher merge quads into
 * batches, uploads all their vertices at once and then draws camera by camera through DrawBatch,
 * which picks a program, binds textures and sets clipping, masks and blending. Textures reach the
 * device lazily, when Bind finds them new or changed; programs are built when GetProgram is first
 * asked for them. State mirrors the bound textures, the current program and blending to skip
 * needless calls, so code that changes these behind its back must put the mirror right. Blit, Show
 * and Foresee reuse the same vertex buffer and therefore cannot run between the upload and the
 * batches.
 */
#include "Renderer.h"
#include "ShaderSource.h"
#include "../core/Log.h"
#include "../platform/Window.h"
#include <GLES3/gl3.h>
#include <cstddef>
#include <fmt/format.h>
#include <map>

namespace Engine {

// Pictures of materials follow the ones that a batch draws from.
static constexpr int firstMaterialUnit = Batch::maxTextures;

struct Renderer::Program {
  // Locations start at -1, which the device silently ignores when a value is set, so a program
  // without fading needs no special case.
  GLuint name = 0;
  GLint projection = -1, fadeFrom = -1, fadeRise = -1;
  struct Uniform {
    PropertyId id;
    GLint location;
    GLenum type;
    GLint size;
    // The texture unit of a sampler, or -1 for a plain value.
    int unit;
  };
  std::vector<Uniform> uniforms;
};

// What is remembered of a device texture. The copy starts at -1, which no choice equals, so the
// first ChooseCopy takes effect.
struct Renderer::KnownTexture {
  bool isOpaque = false;
  int copy = -1;                                 // the coarsest that is drawn: 0 is the picture itself
};

struct Renderer::State {
  std::string device;
  GLuint vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
  size_t indexedQuads = 0;
  // Mirrors GL_BLEND within Draw only: Quad and Foresee switch blending without noting it here,
  // and Draw sets both afresh.
  bool blends = true;
  std::vector<KnownTexture> known;               // by the device's name
  std::map<std::tuple<const Shader*, int, bool, bool>, Program> programs;
  GLuint current = 0;
  // The texture name bound to each unit, 0 for none; unit numbers must stay below 32.
  GLuint bound[32] = {};
  std::vector<uint8_t> upload;
  struct Share {
    size_t batches = 0;
    bool isHidden = false;
  };
  std::vector<Share> shares;                     // of the cameras
};

// Textures may outlive the renderer: statics that go at the end of the process.
static std::vector<DeviceTexture>& Discarded() {
  static auto& list = *new std::vector<DeviceTexture>;
  return list;
}
static std::unique_ptr<Renderer> renderer;

Renderer& Renderer::Get() {
  if (!renderer) {
    // The constructor already talks to the device, so a context must exist before it runs.
    Window::NeedContext();
    renderer.reset(new Renderer);
  }
  return *renderer;
}

Renderer::Renderer() : state(std::make_unique<State>()) {
  state->device = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  if (state->device.find("llvmpipe") != std::string::npos || state->device.find("softpipe") != std::string::npos) {
    // No device but a program: every pixel costs.
    batcher.combine = false;
    // Pixels still waiting for upload may be translucent, so what is known of the device's copy
    // counts only when nothing has changed.
    batcher.isOpaque = [this](const Texture& texture) { return Known(texture).isOpaque && texture.changed.right == texture.changed.left; };
  }
  glGenVertexArrays(1, &state->vertexArray);
  // Stays bound for good: it holds the attribute layout and the index buffer. The buffers must be
  // bound before the attributes are described, since each attribute takes the vertex buffer bound
  // at that moment.
  glBindVertexArray(state->vertexArray);
  glGenBuffers(1, &state->vertexBuffer);
  glGenBuffers(1, &state->indexBuffer);
  glBindBuffer(GL_ARRAY_BUFFER, state->vertexBuffer);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state->indexBuffer);
  auto attribute = [](GLuint index, GLint count, GLenum type, bool normalized, size_t offset) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, count, type, normalized, sizeof(Vertex), reinterpret_cast<const void*>(offset));
  };
  attribute(0, 3, GL_FLOAT, false, offsetof(Vertex, position));
  attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, texture));
  // Normalized, so a byte of 255 arrives in the shader as 1.
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
  attribute(3, 2, GL_FLOAT, false, offsetof(Vertex, local));
  // An attribute holds at most four numbers, so the eight shorts travel as two attributes, the
  // second 8 bytes further on.
  attribute(4, 4, GL_SHORT, false, offsetof(Vertex, data));
  attribute(5, 4, GL_SHORT, false, offsetof(Vertex, data) + 8);
  attribute(6, 4, GL_UNSIGNED_BYTE, false, offsetof(Vertex, surface));
  // Rows are packed without padding. The default of 4 would expect a one-channel row of 5 pixels
  // to take 8 bytes and slant the picture.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
}

Renderer::~Renderer() = default;

std::string_view Renderer::DeviceName() const { return state->device; }

// Only queues the names; they are deleted at the start of the next Draw or Blit, when the device
// is in use anyway.
void Renderer::Discard(const DeviceTexture& names) {
  if (names.texture) Discarded().push_back(names);
}

void Renderer::FreeDiscarded() {
  for (auto& names : Discarded()) {
    // A new texture may get the same name.
    for (auto& bound : state->bound)
      if (bound == names.texture) bound = 0;
    glDeleteTextures(1, &names.texture);
    if (names.frameBuffer) glDeleteFramebuffers(1, &names.frameBuffer);
    if (names.stencil) glDeleteRenderbuffers(1, &names.stencil);
  }
  Discarded().clear();
}

// ---- textures

Renderer::KnownTexture& Renderer::Known(const Texture& texture) {
  // Indexed by the device's name, with 64 to spare so that it seldom grows. Growing moves the
  // entries: don't hold a reference across a call for another texture.
  if (texture.device.texture >= state->known.size()) state->known.resize(texture.device.texture + 64);
  return state->known[texture.device.texture];
}

// Null stands for the white texture, which leaves a multiplied colour as it is. The texture may
// first renew itself, then goes up if new or changed. After an early return the active unit can be
// another than the one asked for.
void Renderer::Bind(const Texture* asked, int unit) {
  auto& texture = const_cast<Texture&>(asked ? *asked : *Texture::White());
  texture.BeforeDraw();
  if (!texture.device.texture || texture.changed.right != texture.changed.left) Upload(texture);
  if (state->bound[unit] == texture.device.texture) return;
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, texture.device.texture);
  state->bound[unit] = texture.device.texture;
}

// Sends only the changed rectangle, but makes the whole storage the first time. A texture without
// a picture, such as one to draw into, gets storage and nothing else.
void Renderer::Upload(Texture& texture) {
  bool fresh = !texture.device.texture;
  if (fresh) glGenTextures(1, &texture.device.texture);
  // Unit 0 is bound anew by whoever needs it next.
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, texture.device.texture);
  state->bound[0] = texture.device.texture;
  ++figures.uploads;

  // The change may reach beyond the picture: 90 to 120 in a width of 100 becomes 90 to 100. The
  // lower bounds keep width and height from going negative.
  auto [left, bottom, right, top] = texture.changed;
  left = std::clamp(left, 0, texture.width);
  right = std::clamp(right, left, texture.width);
  bottom = std::clamp(bottom, 0, texture.height);
  top = std::clamp(top, bottom, texture.height);
  bool whole = left == 0 && bottom == 0 && right == texture.width && top == texture.height;
  // Cleared before the early return below, or each Bind would upload again.
  texture.changed = {};
  bool coverage = texture.channels == 1;
  GLenum format = coverage ? GL_RED : GL_RGBA;
  if (fresh) {
    Known(texture) = {};
    // This storage cannot change its size later, so all smaller copies are counted now: for 256 by
    // 100, bit_width(256) gives 9, from 256 down to 1.
    glTexStorage2D(GL_TEXTURE_2D, texture.mipmaps ? std::bit_width(static_cast<unsigned>(std::max(texture.width, texture.height))) : 1,
      coverage ? GL_R8 : GL_RGBA8, texture.width, texture.height);
    GLint wrap = texture.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE, near = texture.smooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, texture.mipmaps ? GL_LINEAR_MIPMAP_LINEAR : near);
    // The single channel is read as all four, so coverage looks to shaders like white already
    // multiplied with its opacity.
    if (coverage)
      for (GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
  }
  int width = right - left, height = top - bottom;
  if (texture.picture.Empty() || width == 0 || height == 0) return;
  if (coverage) {
    // The source pointer lies inside the full picture, so the device must step by the picture's
    // width, not the rectangle's. It goes back to 0 because the other branch sends tightly packed
    // rows.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, texture.width);
    glTexSubImage2D(GL_TEXTURE_2D, 0, left, bottom, width, height, format, GL_UNSIGNED_BYTE, texture.picture.At(left, bottom));
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
  } else {
    // The device keeps colours multiplied with their opacity: filtered edges then carry no foreign colour.
    state->upload.resize(size_t(width) * height * 4);
    uint8_t* to = state->upload.data();
    // The bitwise and of all opacities stays 255 only if each is 255. A partial change can keep an
    // opaque texture opaque or end that, but never make a translucent one opaque, since the pixels
    // outside it are not looked at; hence the start with 0.
    unsigned clearest = whole || Known(texture).isOpaque ? 255 : 0;
    for (int y = bottom; y < top; ++y) {
      const uint8_t* from = texture.picture.At(left, y);
      for (int x = 0; x < width; ++x, from += 4, to += 4) {
        unsigned alpha = from[3];
        clearest &= alpha;
        for (int c = 0; c < 3; ++c) {
          // Divides by 255 with rounding, without a division: 200 at opacity 128 gives 25728, plus
          // its own upper byte 100 is 25828, and shifted by 8 that is 100.
          unsigned product = from[c] * alpha + 128;
          to[c] = static_cast<uint8_t>((product + (product >> 8)) >> 8);
        }
        to[3] = static_cast<uint8_t>(alpha);
      }
    }
    Known(texture).isOpaque = clearest == 255;
    glTexSubImage2D(GL_TEXTURE_2D, 0, left, bottom, width, height, format, GL_UNSIGNED_BYTE, state->upload.data());
  }
  if (texture.mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
  // Frees the main memory; a later Upload then finds no picture and sends nothing.
  if (texture.dropWhenUploaded) texture.picture = {};
}

// Makes what is missing of texture, frame buffer and stencil, each once. Which frame buffer is
// bound afterwards depends on what was made, so callers bind theirs after this.
void Renderer::PrepareTarget(RenderTexture& texture, bool stencil) {
  if (!texture.device.texture) Upload(texture);
  if (!texture.device.frameBuffer) {
    glGenFramebuffers(1, &texture.device.frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, texture.device.frameBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.device.texture, 0);
  }
  if (stencil && !texture.device.stencil) {
    glBindFramebuffer(GL_FRAMEBUFFER, texture.device.frameBuffer);
    glGenRenderbuffers(1, &texture.device.stencil);
    glBindRenderbuffer(GL_RENDERBUFFER, texture.device.stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, texture.width, texture.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, texture.device.stencil);
  }
}

// ---- programs

static GLuint Compile(GLenum kind, const std::string& source, std::string_view name) {
  GLuint shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint sound = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &sound);
  // A failure is only logged here. The broken shader still goes to the linker, which then fails
  // too and leads GetProgram to its fallback.
  if (!sound) {
    char log[2000] = {};
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    LogError("shader {}: {}", name, log);
  }
  return shader;
}

// One program for each combination of shader, surface, masking and fading. The map never moves its
// entries, so the reference holds even while the fallback below adds another one.
Renderer::Program& Renderer::GetProgram(const Shader* shader, int surface, bool masking, bool fading) {
  auto [found, added] = state->programs.try_emplace({shader, surface, masking, fading});
  auto& program = found->second;
  if (!added) return program;
  auto name = shader ? shader->name : std::string_view("plain");
  // All programs share one vertex shader, which is therefore never deleted.
  static const GLuint vertex = Compile(GL_VERTEX_SHADER, VertexSource(), "vertex");
  GLuint fragment =
    Compile(GL_FRAGMENT_SHADER, FragmentSource(shader ? shader->source : std::string_view{}, surface, masking, fading), name);
  program.name = glCreateProgram();
  glAttachShader(program.name, vertex);
  glAttachShader(program.name, fragment);
  glLinkProgram(program.name);
  glDeleteShader(fragment);
  GLint sound = 0;
  glGetProgramiv(program.name, GL_LINK_STATUS, &sound);
  if (!sound) {
    // Draws plainly from now on, rather than not at all.
    char log[2000] = {};
    glGetProgramInfoLog(program.name, sizeof log, nullptr, log);
    LogError("shader {}: {}", name, log);
    // The plain program is copied under this key, so the failing shader is neither built nor
    // logged again.
    if (shader) program = GetProgram(nullptr, surface, masking, fading);
    return program;
  }
  // Sampler units are set in the program in use, so it has to be current before the loop.
  glUseProgram(program.name);
  state->current = program.name;
  GLint count = 0;
  glGetProgramiv(program.name, GL_ACTIVE_UNIFORMS, &count);
  int unit = firstMaterialUnit;
  for (GLint i = 0; i < count; ++i) {
    char text[256];
    GLsizei length = 0;
    GLint size = 0;
    GLenum type = 0;
    glGetActiveUniform(program.name, i, sizeof text, &length, &size, &type, text);
    std::string_view uniform(text, length);
    GLint location = glGetUniformLocation(program.name, text);
    // Arrays are reported as "name[0]". The location was asked with that full text; the material
    // knows the bare name.
    if (uniform.ends_with("[0]")) uniform.remove_suffix(3);
    // The batch's own samplers get the unit in their name: "picture3" reads unit 3, plain
    // "picture" unit 0. Other samplers take the units after those in turn and keep them, so
    // ApplyMaterial only has to bind.
    if (uniform == "projection") program.projection = location;
    else if (uniform == "fadeFrom") program.fadeFrom = location;
    else if (uniform == "fadeRise") program.fadeRise = location;
    else if (uniform.starts_with("picture") && type == GL_SAMPLER_2D) glUniform1i(location, uniform.size() > 7 ? uniform[7] - '0' : 0);
    else if (type == GL_SAMPLER_2D) {
      glUniform1i(location, unit);
      program.uniforms.push_back({uniform, location, type, size, unit++});
    } else program.uniforms.push_back({uniform, location, type, size, -1});
  }
  return program;
}

// Builds the programs of shaders whose name begins so and draws once with each, to keep the delay
// out of a later frame. Only the plain surface without masking or fading is prepared; other
// variants are still built when first drawn.
void Renderer::Foresee(std::string_view names) {
  // Some devices put the work off until something is drawn: a quad beside the picture will do.
  RenderTexture target(1, 1);
  PrepareTarget(target, false);
  glBindFramebuffer(GL_FRAMEBUFFER, target.device.frameBuffer);
  DrawBuffer buffer;
  // The view ends at 1 and this quad spans 2 to 3, so no pixel is touched.
  buffer.AddPicture({}, {2, 2, 1, 1}, {0, 0, 1, 1}, {}, {});
  UploadVertices({buffer.Vertices(), 4});
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  for (auto shader : Shader::All()) {
    if (!shader->name.starts_with(names)) continue;
    Use(GetProgram(shader, plainSurface, false), Matrix{});
    bool covers = std::ranges::any_of(shader->defaults, [](auto& value) { return std::string_view(value.first) == "_Covers"; });
    if (covers && batcher.isOpaque) glDisable(GL_BLEND);
    else glEnable(GL_BLEND);
    glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr);
  }
}

void Renderer::Use(Program& program, const Matrix& projection) {
  if (state->current != program.name) glUseProgram(program.name);
  state->current = program.name;
  // Sent every time: the value belongs to the program, which another camera may have used in
  // between.
  glUniformMatrix4fv(program.projection, 1, GL_FALSE, projection.m);
}

// Sets every uniform anew for each batch, because materials of one shader share its program and
// would otherwise see each other's values. A value missing from the material falls back to white
// for textures, zeros for lists and the global value for vectors.
void Renderer::ApplyMaterial(Program& program, const Material& material) {
  for (auto& uniform : program.uniforms) {
    auto* value = material.Find(uniform.id);
    if (uniform.unit >= 0) {
      Bind(value ? value->texture.get() : nullptr, uniform.unit);
      continue;
    }
    if (uniform.size > 1 || (value && !value->list.empty())) {
      static constexpr float none[64] = {};
      int given = value ? static_cast<int>(value->list.size()) : 0;
      // The count is held to the shorter of the array and its source: a list of 5 for an array of
      // 16 sets the first 5, and without a list at most 64 zeros are read.
      if (uniform.type == GL_FLOAT)
        glUniform1fv(
          uniform.location, given ? std::min(uniform.size, given) : std::min(uniform.size, 64), given ? value->list.data() : none);
      continue;
    }
    Vec4 v = value ? value->vector : Material::GetGlobal(uniform.id);
    switch (uniform.type) {
      case GL_FLOAT: glUniform1f(uniform.location, v.x); break;
      case GL_FLOAT_VEC2: glUniform2f(uniform.location, v.x, v.y); break;
      case GL_FLOAT_VEC3: glUniform3f(uniform.location, v.x, v.y, v.z); break;
      case GL_FLOAT_VEC4: glUniform4f(uniform.location, v.x, v.y, v.z, v.w); break;
      default: break;
    }
  }
}

// ---- frames

void Renderer::UploadVertices(std::span<const Vertex> vertices) {
  // All quads follow one index pattern, so the index buffer depends only on their number and is
  // rebuilt just when it is too short: 5000 quads make room for 8192. Quad 2 gets 8, 9, 10 and 8,
  // 10, 11.
  size_t quads = vertices.size() / 4;
  if (quads > state->indexedQuads) {
    state->indexedQuads = std::max<size_t>(std::bit_ceil(quads), 4096);
    std::vector<uint32_t> indices(state->indexedQuads * 6);
    static constexpr uint32_t corners[6] = {0, 1, 2, 0, 2, 3};
    for (size_t i = 0; i < indices.size(); ++i) indices[i] = static_cast<uint32_t>(i / 6 * 4) + corners[i % 6];
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
  }
  // Replaces the whole content, so quads uploaded earlier can no longer be drawn.
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
}

// Turns a camera's fractions of its target into pixels: x 0.5 and width 0.5 of 1280 give 640 and
// 640. The position must come before the size, since both need the width of the whole target.
static Renderer::Target Area(const CameraView& camera, const Renderer::Target& screen) {
  Renderer::Target area = screen;
  if (camera.target) area = {camera.target, 0, 0, camera.target->Width(), camera.target->Height()};
  auto part = camera.area;
  area.x += static_cast<int>(std::lround(part.x * area.width));
  area.y += static_cast<int>(std::lround(part.y * area.height));
  area.width = static_cast<int>(std::lround(part.width * area.width));
  area.height = static_cast<int>(std::lround(part.height * area.height));
  return area;
}

void Renderer::Draw(DrawList& list, const Target& screen) {
  FreeDiscarded();
  figures = {};
  auto cameras = list.Finish();
  batcher.Clear();
  auto& shares = state->shares;
  shares.clear();
  for (auto& camera : cameras) {
    // Each camera's batches follow the previous camera's in one list; a share is their number.
    shares.push_back({batcher.Add(camera)});
    // When this camera covers all of its picture, earlier ones with the same target and area would
    // not be seen and are skipped.
    if (!batcher.FillsPicture()) continue;
    for (size_t i = 0; i + 1 < shares.size(); ++i) {
      auto &before = cameras[i].view, &view = camera.view;
      if (before.target == view.target && before.area == view.area) shares[i].isHidden = true;
    }
  }
  // Pictures that move by themselves may be drawn for it, which needs the same buffers.
  size_t seen = 0;
  for (auto& share : shares) {
    for (auto& batch : batcher.Batches().subspan(seen, share.isHidden ? 0 : share.batches)) {
      for (int t = 0; t < batch.textureCount; ++t)
        if (batch.textures[t]) const_cast<Texture*>(batch.textures[t])->BeforeDraw();
      if (batch.material) batch.material->BeforeDraw();
    }
    // Hidden cameras do nothing, but their batches still count, or all later ones would be read
    // from the wrong place.
    seen += share.batches;
  }
  UploadVertices(batcher.Vertices());
  figures.quads = static_cast<int>(batcher.Vertices().size() / 4);
  figures.batches = static_cast<int>(batcher.Batches().size());

  // Set afresh because pictures drawn just before may have switched blending off. Colours are
  // already multiplied with their opacity, so the source enters with factor 1.
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  state->blends = true;
  size_t next = 0;
  for (size_t i = 0; i < cameras.size(); ++i) {
    auto& camera = cameras[i].view;
    auto batches = batcher.Batches().subspan(next, shares[i].batches);
    next += shares[i].batches;
    if (shares[i].isHidden) continue;
    auto area = Area(camera, screen);
    // Textures first: making one binds other things.
    for (auto& batch : batches)
      for (int t = 0; t < batch.textureCount; ++t) Bind(batch.textures[t], t);
    bool hasMasks = std::ranges::any_of(batches, [](auto& batch) { return batch.mask || batch.stencil != DrawBuffer::Stencil::Test; });
    if (area.texture) {
      PrepareTarget(*area.texture, hasMasks);
      // The camera may leave translucent pixels; DrawScreen, which knows better, sets this back
      // afterwards.
      Known(*area.texture).isOpaque = false;
    }
    glBindFramebuffer(GL_FRAMEBUFFER, area.texture ? area.texture->device.frameBuffer : 0);
    glViewport(area.x, area.y, area.width, area.height);
    // Clearing obeys the scissor, so a camera clears only its own area of a shared target.
    glScissor(area.x, area.y, area.width, area.height);
    glEnable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    // Clearing obeys this mask too: all eight bits must be writable for the masks to start at 0.
    glStencilMask(255);
    // Depth lies between the masks' bits: both together are cleared at once, one of them pixel by pixel.
    if (hasMasks) glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    if (camera.clear) {
      auto& c = camera.clearColor;
      // Multiplied with opacity like everything else that is kept on the device.
      glClearColor(c.r * c.a, c.g * c.a, c.b * c.a, c.a);
      glClear(GL_COLOR_BUFFER_BIT);
    }
    for (auto& batch : batches) DrawBatch(batch, camera, area);
  }
  // Leaves the state that others count on: ClearWindow, for one, clears without setting the colour
  // mask.
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_STENCIL_TEST);
  glColorMask(true, true, true, true);
}

// Between two of the smaller copies costs three times as much as one of them. The finer one stays until it would flicker: the
// coarser one, drawn larger than it is, would look blurred.
void Renderer::ChooseCopy(const Texture& asked, float texelsPerPixel) {
  auto& texture = const_cast<Texture&>(asked);
  // Two texels per pixel give 1 - 0.25, rounded to copy 1; 1.5 give 0.33 and stay with the picture
  // itself. The change comes at about 1.68 instead of 1.41. Enlarged pictures come out negative
  // and are held at 0.
  int copy = std::max(0, static_cast<int>(std::lround(std::log2(texelsPerPixel) - 0.25f)));
  if (!texture.smooth || Known(texture).copy == copy) return;
  Known(texture).copy = copy;
  // Works on whatever unit 0 holds, so the texture must be bound there, as DrawBatch does just
  // before.
  glActiveTexture(GL_TEXTURE0);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, copy == 0 ? GL_LINEAR : GL_LINEAR_MIPMAP_NEAREST);
  glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_MAX_LOD, static_cast<float>(copy));
}

// Hands over where the fade begins and how fast it rises per pixel. If the left edge goes from
// gone at 100 to full at 120, the rise is 1/20; on the right, from 400 back to 380, it is -1/20.
// Without a division by w this holds only for flat cameras, which DrawBatch checks.
void Renderer::ShowFade(const Program& program, const DrawBuffer::Window& window, const Matrix& projection, const Target& area) {
  auto pixel = [&](float x, float y) {
    Vec4 p = projection.Apply({x, y, 0});
    return Vec2{area.x + (p.x * 0.5f + 0.5f) * area.width, area.y + (p.y * 0.5f + 0.5f) * area.height};
  };
  auto &gone = window.gone, &full = window.full;
  Vec2 low = pixel(gone.left, gone.bottom), high = pixel(gone.right, gone.top);
  Vec2 lowWay = pixel(full.left, full.bottom) - low, highWay = pixel(full.right, full.top) - high;
  glUniform4f(program.fadeFrom, low.x, low.y, high.x, high.y);
  glUniform4f(program.fadeRise, 1 / lowWay.x, 1 / lowWay.y, 1 / highWay.x, 1 / highWay.y);
}

// Expects the vertices uploaded and the camera's frame buffer and viewport set.
void Renderer::DrawBatch(const Batch& batch, const CameraView& camera, const Target& area) {
  using Stencil = DrawBuffer::Stencil;
  bool masking = batch.stencil != Stencil::Test;
  // A combined batch may hold quads of several surfaces and needs the program that handles any of
  // them. Batches with a material, and all when combining is off, get the narrower program for
  // their one surface.
  bool mixed = batcher.combine && !batch.material;
  int surface = mixed                                         ? anySurface
    : batch.surface == Surface::Picture && !batch.textures[0] ? plainSurface
                                                              : static_cast<int>(batch.surface);
  bool fading = batch.clipped && camera.flat && batch.window.Fades();
  auto& program = GetProgram(batch.material ? &batch.material->GetShader() : nullptr, surface, masking, fading);
  Use(program, camera.projection);
  if (fading) ShowFade(program, batch.window, camera.projection, area);
  if (batch.material) ApplyMaterial(program, *batch.material);
  // After the material: uploading one of its textures takes unit 0, which this puts right before
  // ChooseCopy relies on it.
  for (int t = 0; t < batch.textureCount; ++t) Bind(batch.textures[t], t);
  // Equal means wrong here: a covering batch needs blending off, any other needs it on.
  if (batch.covers == state->blends) {
    state->blends = !batch.covers;
    if (state->blends) glEnable(GL_BLEND);
    else glDisable(GL_BLEND);
  }
  if (batch.texels > 0)
    ChooseCopy(*batch.textures[0], batch.texels / std::abs(camera.projection.m[0] * static_cast<float>(area.width) / 2));

  if (batch.clipped) {
    // The box's eight corners are projected and the rectangle around them becomes the scissor. The
    // bounds start reversed, so a box wholly outside the view ends up with width or height 0 after
    // clamping.
    float left = 1, right = -1, bottom = 1, top = -1;
    for (int corner = 0; corner < 8; ++corner) {
      auto& c = batch.window;
      // The bits of the number choose the corner: 5 is high x, low y, high z.
      Vec4 p = camera.projection.Apply({corner & 1 ? c.high.x : c.low.x, corner & 2 ? c.high.y : c.low.y, corner & 4 ? c.high.z : c.low.z});
      // Keeps a corner at or behind the eye from dividing by zero or landing on the opposite side;
      // it goes far out and is clamped to the edge.
      float w = std::max(p.w, 0.0001f);
      left = std::min(left, p.x / w);
      right = std::max(right, p.x / w);
      bottom = std::min(bottom, p.y / w);
      top = std::max(top, p.y / w);
    }
    auto pixel = [](float at, int size) { return static_cast<int>(std::lround((std::clamp(at, -1.f, 1.f) * 0.5f + 0.5f) * size)); };
    int x = pixel(left, area.width), y = pixel(bottom, area.height);
    glScissor(area.x + x, area.y + y, std::max(pixel(right, area.width) - x, 0), std::max(pixel(top, area.height) - y, 0));
  } else glScissor(area.x, area.y, area.width, area.height);

  if (batch.mask || masking) {
    glEnable(GL_STENCIL_TEST);
    // The stencil counts how deeply a pixel is masked. A mask drawn at depth 0 raises its pixels
    // to 1, its content passes where it finds 1, a mask nested in it raises to 2, and erasing
    // counts back down.
    glStencilFunc(GL_EQUAL, batch.mask, 255);
    glStencilOp(GL_KEEP, GL_KEEP, batch.stencil == Stencil::Test ? GL_KEEP : batch.stencil == Stencil::Erase ? GL_DECR : GL_INCR);
  } else glDisable(GL_STENCIL_TEST);
  bool visible = batch.stencil == Stencil::Test || batch.stencil == Stencil::Write;
  glColorMask(visible, visible, visible, visible);
  // Four vertices become six indices of 4 bytes, so a batch from vertex 8 starts at quad 2, byte
  // 48.
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.vertexCount / 4 * 6), GL_UNSIGNED_INT,
    reinterpret_cast<const void*>(size_t(batch.firstVertex) / 4 * 24));
}

void Renderer::ClearWindow(int width, int height, Color color) {
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glDisable(GL_SCISSOR_TEST);
  glViewport(0, 0, width, height);
  glClearColor(color.r, color.g, color.b, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

// One quad over the whole viewport, replacing what is there.
void Renderer::Quad(const Texture& source, const Material* material) {
  DrawBuffer buffer;
  buffer.AddPicture({}, {-1, -1, 2, 2}, {0, 0, 1, 1}, {}, {&source, material});
  // Overwrites the shared vertex buffer, which is why Draw lets self-drawing pictures run before
  // its own upload.
  UploadVertices({buffer.Vertices(), 4});
  auto& program = GetProgram(material ? &material->GetShader() : nullptr, static_cast<int>(Surface::Picture), false);
  Use(program, Matrix{});
  if (material) ApplyMaterial(program, *material);
  Bind(&source, 0);
  glDisable(GL_BLEND);
  glDisable(GL_STENCIL_TEST);
  glColorMask(true, true, true, true);
  glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr);
}

void Renderer::Blit(const Texture& source, RenderTexture& target, const Material* material, Rect part) {
  FreeDiscarded();
  // Before the target is bound: getting the source ready may draw or upload, and its opacity is
  // known only after that.
  Bind(&source, 0);
  PrepareTarget(target, false);
  glBindFramebuffer(GL_FRAMEBUFFER, target.device.frameBuffer);
  glViewport(0, 0, target.Width(), target.Height());
  Known(target).isOpaque = Known(source).isOpaque && (!material || material->Has("_Covers"));
  auto width = static_cast<float>(target.Width()), height = static_cast<float>(target.Height());
  // Rounded outwards, so pixels touched in part are included: 0.25 to 0.75 of 10 pixels runs from
  // 2 to 8.
  int left = static_cast<int>(part.x * width), bottom = static_cast<int>(part.y * height);
  glScissor(
    left, bottom, static_cast<int>(std::ceil(part.Right() * width)) - left, static_cast<int>(std::ceil(part.Top() * height)) - bottom);
  glEnable(GL_SCISSOR_TEST);
  Quad(source, material);
  glDisable(GL_SCISSOR_TEST);
}

// Stretches the source over the target's area; without a texture the target is the window.
void Renderer::Show(const Texture& source, const Target& target) {
  Bind(&source, 0);
  if (target.texture) PrepareTarget(*target.texture, false);
  glBindFramebuffer(GL_FRAMEBUFFER, target.texture ? target.texture->device.frameBuffer : 0);
  glViewport(target.x, target.y, target.width, target.height);
  glDisable(GL_SCISSOR_TEST);
  Quad(source, nullptr);
}

// Undoes the multiplication of Upload as far as rounding allows: 200 at opacity 128 was kept as
// 100 and comes back as 199. At opacity 0 there is no colour to recover, and at 255 nothing to do.
static void Unmultiply(Picture& picture) {
  for (size_t i = 0; i < picture.pixels.size(); i += 4) {
    unsigned alpha = picture.pixels[i + 3];
    if (alpha == 255 || alpha == 0) continue;
    for (int c = 0; c < 3; ++c)
      picture.pixels[i + c] = static_cast<uint8_t>(std::min(255u, (picture.pixels[i + c] * 255u + alpha / 2) / alpha));
  }
}

Picture Renderer::Read(RenderTexture& texture) {
  PrepareTarget(texture, false);
  Picture picture(texture.Width(), texture.Height());
  glBindFramebuffer(GL_FRAMEBUFFER, texture.device.frameBuffer);
  // The device delivers rows from the bottom up, just as Picture keeps them.
  glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  Unmultiply(picture);
  return picture;
}

// Needs a target with a texture. The whole texture is made opaque black first, even where the
// target's area is smaller.
void Renderer::DrawScreen(DrawList& list, const Target& target) {
  auto& texture = *target.texture;
  PrepareTarget(texture, false);
  glBindFramebuffer(GL_FRAMEBUFFER, texture.device.frameBuffer);
  glDisable(GL_SCISSOR_TEST);
  glColorMask(true, true, true, true);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  Draw(list, target);
  // Only after Draw, which marks every texture it draws into as not opaque.
  Known(texture).isOpaque = true;
}

Picture Renderer::Capture(DrawList& list, int width, int height) {
  RenderTexture target(width, height);
  DrawScreen(list, {&target, 0, 0, width, height});
  Picture picture(width, height);
  // Bound again, because the last camera may have drawn into a texture of its own.
  glBindFramebuffer(GL_FRAMEBUFFER, target.device.frameBuffer);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  // The screen is opaque, whatever was drawn last.
  for (size_t i = 3; i < picture.pixels.size(); i += 4) picture.pixels[i] = 255;
  return picture;
}

}
