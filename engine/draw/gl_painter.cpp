/*
 * Records a frame as a list of notes and replays it with OpenGL ES. Between begin and end, quad
 * and triangles append corners and indices, and neighbours with the same texture and shader share
 * one note and thus one draw call. Clips and rectangles become notes of their own, so their order
 * among the drawings is kept. end uploads all corners and indices at once, and replay turns the
 * notes into GL calls, with one stencil bit for each level of clipping. Programs of destroyed
 * shaders wait in a shared list until a begin.
 */
#include "engine/draw/gl_painter.h"

#include <SDL_opengles2.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <limits>
#include <mutex>

#include "engine/base/log.h"
#include "engine/draw/shader_data.h"

namespace engine {
namespace {

constexpr GLuint kPosition = 0, kColor = 1, kTexture = 2;
// As many corners as a 16-bit index can reach from one base: 65536.
constexpr size_t kCornersPerBase = std::numeric_limits<uint16_t>::max() + size_t{1};

// view is 2 divided by the design size, which maps the design area to GL's -1 to 1: at a width of
// 800, x = 400 gives 400 * 2 / 800 - 1 = 0.
constexpr const char* kVertexShader =
    "attribute vec2 position;\n"
    "attribute vec4 color;\n"
    "attribute vec2 texture;\n"
    "uniform vec2 view;\n"
    "varying vec4 v_color;\n"
    "varying vec2 v_texture;\n"
    "void main() {\n"
    "  v_color = color;\n"
    "  v_texture = texture;\n"
    "  gl_Position = vec4(position * view - 1.0, 0.0, 1.0);\n"
    "}\n";

constexpr const char* kFragmentHead =
    "#ifdef GL_FRAGMENT_PRECISION_HIGH\n"
    "precision highp float;\n"
    "#else\n"
    "precision mediump float;\n"
    "#endif\n"
    "varying vec4 v_color;\n"
    "varying vec2 v_texture;\n"
    "uniform sampler2D picture;\n";

constexpr const char* kPlain = "void main() { gl_FragColor = v_color * texture2D(picture, v_texture); }\n";

// A discarded pixel doesn't touch the stencil buffer, which is how the threshold cuts. The colour
// written doesn't matter, as the colour mask is off while a shape is drawn.
constexpr const char* kShape =
    "uniform float threshold;\n"
    "void main() {\n"
    "  if (texture2D(picture, v_texture).a < threshold) discard;\n"
    "  gl_FragColor = vec4(1.0);\n"
    "}\n";

// Returns 0 on failure, after logging the compiler's message. The parts are joined in order, each
// ending at its zero byte.
GLuint compile(GLenum kind, std::initializer_list<const char*> parts) {
  const GLuint shader = glCreateShader(kind);
  glShaderSource(shader, static_cast<GLsizei>(parts.size()), parts.begin(), nullptr);
  glCompileShader(shader);
  GLint done = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
  if (done) return shader;
  std::array<char, 1024> text{};
  glGetShaderInfoLog(shader, text.size(), nullptr, text.data());
  log(LogLevel::error, "draw", std::string("a shader does not compile: ") + text.data());
  glDeleteShader(shader);
  return 0;
}

// Programs of shaders that are gone. Never destroyed: shaders may still go when the program ends.
struct DiscardedPrograms {
  struct Entry {
    // A program's name means something only in the context that made it, so both are kept.
    unsigned context, program;
  };
  std::mutex mutex;
  std::vector<Entry> entries;
};
DiscardedPrograms& discardedPrograms() {
  static auto* list = new DiscardedPrograms;
  return *list;
}

// Each painter gets a number of its own, which tells what was made for its GL context from what
// was made for an earlier one.
unsigned nextContext() {
  static unsigned last = 0;
  return ++last;
}

}  // namespace

// Leaves the name in the list instead of deleting it, as a GL call needs the right context to be
// current on this thread.
Shader::Data::~Data() {
  if (!program) return;
  const std::lock_guard lock(discardedPrograms().mutex);
  discardedPrograms().entries.push_back({context, program});
}

GlPainter::GlPainter() : context_(nextContext()), textures_(context_) {
  plain_ = link(kPlain);
  shape_ = link(kShape);
  // Stands in for a missing texture: white times the corner's colour is that colour, so plain
  // shapes need no program of their own and can join each other's batches.
  white_ = Texture::fromPixels(1, 1, "\xff\xff\xff\xff");
  glGenBuffers(2, buffers_);
}

GlPainter::~GlPainter() = default;  // the GL frees everything with its context

// With its context gone, the name no longer belongs to a program.
bool GlPainter::isContextLost() const { return !glIsProgram(plain_.program); }

GlPainter::Program GlPainter::link(const std::string& fragment) const {
  const GLuint vertex = compile(GL_VERTEX_SHADER, {kVertexShader});
  const GLuint pixel = compile(GL_FRAGMENT_SHADER, {kFragmentHead, fragment.c_str()});
  GLuint program = 0;
  if (vertex && pixel) {
    program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, pixel);
    // The places must be bound before linking to take effect. As they are the same in all
    // programs, the attribute pointers can stay when replay changes the program.
    glBindAttribLocation(program, kPosition, "position");
    glBindAttribLocation(program, kColor, "color");
    glBindAttribLocation(program, kTexture, "texture");
    glLinkProgram(program);
    GLint done = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &done);
    if (!done) {
      log(LogLevel::error, "draw", "a shader does not link");
      glDeleteProgram(program);
      program = 0;
    }
  }
  // GL ignores a 0 here, and a shader attached to a program lives on until that program goes.
  glDeleteShader(vertex);
  glDeleteShader(pixel);
  if (!program) return {};
  // A uniform the program lacks gets place -1, and setting that one does nothing.
  return {program, glGetUniformLocation(program, "view"), glGetUniformLocation(program, "threshold")};
}

// --- Noting

void GlPainter::begin(Size design, const Rect& pixels) {
  textures_.collect();
  deletePrograms();
  design_ = design;
  whole_ = {static_cast<int>(pixels.x), static_cast<int>(pixels.y), static_cast<int>(pixels.width),
            static_cast<int>(pixels.height)};
  corners_.clear();
  indices_.clear();
  notes_.clear();
  shaders_.clear();
  scissors_.clear();
  openShapes_ = 0;
}

void GlPainter::deletePrograms() const {
  const std::lock_guard lock(discardedPrograms().mutex);
  for (const auto& [context, program] : discardedPrograms().entries) {
    // A program of another context is merely forgotten: here the same number may name a different
    // one.
    if (context == context_) glDeleteProgram(program);
  }
  discardedPrograms().entries.clear();
}

// Returns the note that the next corners belong to: the last one if texture and shader match and
// its indices still reach, else a new one. Callers must ask before they add corners, and must not
// keep the reference over another note, which may move the list.
GlPainter::Note& GlPainter::noteFor(const GpuCopy& copy, size_t corners) {
  const Shader* shader = shaders_.empty() ? nullptr : shaders_.back().get();
  if (!notes_.empty()) {
    Note& last = notes_.back();
    if (last.kind == Kind::draw && last.texture == copy.name && last.shader == shader &&
        corners_.size() - last.base + corners <= kCornersPerBase) {
      return last;
    }
  }
  // A new note goes on with the base of the last drawing, as clip and scissor notes have none, so
  // replay needn't set the pointers again. With base 0 and 65534 corners, four more would make
  // 65538; the base then moves to 65534 and indices start again at 0.
  size_t base = 0;
  for (auto earlier = notes_.rbegin(); earlier != notes_.rend(); ++earlier) {
    if (earlier->kind != Kind::draw) continue;
    base = earlier->base;
    break;
  }
  if (corners_.size() - base + corners > kCornersPerBase) base = corners_.size();
  note({.texture = copy.name, .shader = shader, .base = base, .firstIndex = indices_.size()});
  return notes_.back();
}

// With alpha multiplied in, light that is added is a colour that covers nothing: both ways of
// blending are one, and don't break a batch.
void GlPainter::addCorner(const GpuCopy& copy, const Vertex& vertex, Blend blend) {
  const auto [r, g, b, a] = vertex.color;
  // Adding 127 rounds to the nearest: 200 at alpha 128 gives 25727 / 255 = 100.
  const auto mixed = [a = a](uint8_t channel) { return static_cast<uint8_t>((channel * a + 127) / 255); };
  corners_.push_back(
      {vertex.position,
       {copy.offset.x + vertex.texture.x * copy.scale.x, copy.offset.y + vertex.texture.y * copy.scale.y},
       {mixed(r), mixed(g), mixed(b), blend == Blend::additive ? uint8_t{0} : a}});
}

void GlPainter::quad(const Texture* texture, const std::array<Vertex, 4>& corners, Blend blend) {
  const auto isClear = [](const Vertex& corner) { return corner.color.a == 0; };
  // A clear quad changes nothing on screen, but inside a shape it still cuts, since opacity
  // doesn't count there.
  if (!texture && openShapes_ == 0 && std::ranges::all_of(corners, isClear)) return;
  const GpuCopy& copy = textures_.place(texture ? *texture : *white_);
  Note& note = noteFor(copy, 4);
  const auto first = static_cast<uint16_t>(corners_.size() - note.base);
  for (const Vertex& corner : corners) addCorner(copy, corner, blend);
  // Two triangles that share the side between corners 1 and 2.
  for (const int corner : {0, 1, 2, 2, 1, 3}) indices_.push_back(static_cast<uint16_t>(first + corner));
  note.indices += 6;
}

void GlPainter::triangles(const Texture* texture, std::span<const Vertex> vertices, Blend blend) {
  const GpuCopy& copy = textures_.place(texture ? *texture : *white_);
  // One or two vertices left over at the end are ignored. The note is asked for anew for each
  // triangle, because the base may change in the middle of a long list.
  for (size_t i = 0; i + 2 < vertices.size(); i += 3) {
    Note& note = noteFor(copy, 3);
    for (size_t corner = i; corner < i + 3; ++corner) {
      // Taken before the corner is added, when the size is the index it will get.
      indices_.push_back(static_cast<uint16_t>(corners_.size() - note.base));
      addCorner(copy, vertices[corner], blend);
    }
    note.indices += 3;
  }
}

void GlPainter::beginClip(bool inverted, float alphaThreshold) {
  ++openShapes_;
  note({.kind = Kind::beginClip, .inverted = inverted, .alphaThreshold = alphaThreshold});
}

void GlPainter::beginClipped() {
  --openShapes_;
  note({.kind = Kind::beginClipped});
}

void GlPainter::pushRect(const Rect& world) {
  const Pixels outer = scissors_.empty() ? whole_ : scissors_.back();
  const auto pixel = [](float units, float design, int pixels) {
    // Limited before the conversion, so that huge rectangles still fit an int. On a design width
    // of 800 shown on 1600 pixels, 200 becomes 400.
    return static_cast<int>(
        std::lround(std::clamp(units / design, -1.0f, 2.0f) * static_cast<float>(pixels)));
  };
  const int left = std::max(whole_.x + pixel(world.x, design_.width, whole_.width), outer.x);
  const int lower = std::max(whole_.y + pixel(world.y, design_.height, whole_.height), outer.y);
  const int right =
      std::min(whole_.x + pixel(world.right(), design_.width, whole_.width), outer.x + outer.width);
  const int upper =
      std::min(whole_.y + pixel(world.top(), design_.height, whole_.height), outer.y + outer.height);
  // Edges are cut to the enclosing rectangle. Where the two don't overlap, the size becomes 0, as
  // GL refuses negative ones.
  scissors_.push_back({left, lower, std::max(right - left, 0), std::max(upper - lower, 0)});
  note({.kind = Kind::scissor, .scissor = scissors_.back()});
}

void GlPainter::popRect() {
  // Needs a pushRect before it; the rectangle around it, or the whole area, applies again.
  scissors_.pop_back();
  note({.kind = Kind::scissor, .scissor = scissors_.empty() ? whole_ : scissors_.back()});
}

// --- Replaying

void GlPainter::end() {
  glViewport(whole_.x, whole_.y, whole_.width, whole_.height);
  // Clearing obeys the scissor and the masks, which the last replay may have left set, so they are
  // reset first.
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_STENCIL_TEST);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glStencilMask(0xff);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  glEnable(GL_BLEND);
  // Fits colours with alpha multiplied in: the source is added as it is, and the background
  // shrinks by its alpha.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

  glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners_.size() * sizeof(Corner)), corners_.data(),
               GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices_.size() * sizeof(uint16_t)),
               indices_.data(), GL_STREAM_DRAW);
  for (const GLuint attribute : {kPosition, kColor, kTexture}) glEnableVertexAttribArray(attribute);
  glActiveTexture(GL_TEXTURE0);

  statistics_ = {0, static_cast<int>(corners_.size())};
  // Makes the first drawing set its program and view again, as the design size may have changed
  // since the last frame.
  used_ = 0;
  clips_.clear();
  drawsShape_ = false;
  replay();
}

void GlPainter::replay() {
  // No note has this base, so the first drawing always sets the pointers.
  size_t base = std::numeric_limits<size_t>::max();
  for (const Note& note : notes_) {
    switch (note.kind) {
      case Kind::draw: {
        if (note.base != base) {
          base = note.base;
          const auto at = [&](size_t member) {
            // With a buffer bound, GL takes this pointer as an offset in bytes. Shifting it by the
            // base lets 16-bit indices reach corners further on.
            return reinterpret_cast<const void*>(base * sizeof(Corner) + member);
          };
          glVertexAttribPointer(kPosition, 2, GL_FLOAT, GL_FALSE, sizeof(Corner),
                                at(offsetof(Corner, position)));
          glVertexAttribPointer(kTexture, 2, GL_FLOAT, GL_FALSE, sizeof(Corner),
                                at(offsetof(Corner, texture)));
          glVertexAttribPointer(kColor, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner),
                                at(offsetof(Corner, color)));
        }
        useFor(note);
        glBindTexture(GL_TEXTURE_2D, note.texture);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(note.indices), GL_UNSIGNED_SHORT,
                       reinterpret_cast<const void*>(note.firstIndex * sizeof(uint16_t)));
        ++statistics_.drawCalls;
        break;
      }
      case Kind::beginClip: {
        clips_.push_back({note.inverted, false, note.alphaThreshold});
        // Eight levels have a bit in the stencil buffer; a deeper one gets 0, so it neither marks
        // nor tests anything.
        const GLuint bit = clips_.size() <= 8 ? 1u << (clips_.size() - 1) : 0;
        // The mask confines the clearing to this level's bit, so the shapes of outer levels
        // survive.
        glStencilMask(bit);
        // An inverted clip starts with its bit set everywhere, and its shape then wipes it out.
        glClearStencil(note.inverted ? 0xff : 0);
        glClear(GL_STENCIL_BUFFER_BIT);
        glClearStencil(0);
        applyClips();
        break;
      }
      case Kind::beginClipped:
        clips_.back().shapeDone = true;
        applyClips();
        break;
      case Kind::endClip:
        clips_.pop_back();
        applyClips();
        break;
      case Kind::scissor:
        glEnable(GL_SCISSOR_TEST);
        glScissor(note.scissor.x, note.scissor.y, note.scissor.width, note.scissor.height);
        break;
    }
  }
}

// What is drawn shows where all finished shapes allow it. While a shape is being drawn, it goes
// into its bit of the stencil buffer and not onto the screen; it may itself hold clips.
void GlPainter::applyClips() {
  GLuint allowed = 0, drawn = 0, value = 0;
  drawsShape_ = false;
  for (size_t level = 0; level < clips_.size(); ++level) {
    const GLuint bit = level < 8 ? 1u << level : 0;
    if (clips_[level].shapeDone) {
      allowed |= bit;
    } else {
      drawsShape_ = true;
      // The innermost unfinished level wins: a clip inside a shape draws its own shape first.
      drawn = bit;
      value = clips_[level].inverted ? 0 : bit;
    }
  }
  const GLboolean shows = drawsShape_ ? GL_FALSE : GL_TRUE;
  glColorMask(shows, shows, shows, shows);
  if (clips_.empty()) {
    glDisable(GL_STENCIL_TEST);
    return;
  }
  glEnable(GL_STENCIL_TEST);
  glStencilMask(drawn);
  // The reference serves both the test and the writing. With level 0 finished and level 1 being
  // drawn, allowed is 1 and value 2: pixels pass where bit 1 is set, and the 3 written through
  // mask 2 sets bit 2 alone.
  glStencilFunc(GL_EQUAL, static_cast<GLint>(allowed | value), allowed);
  glStencilOp(GL_KEEP, GL_KEEP, drawsShape_ ? GL_REPLACE : GL_KEEP);
}

void GlPainter::use(const Program& program) {
  if (used_ == program.program) return;
  used_ = program.program;
  glUseProgram(program.program);
  glUniform2f(program.view, 2 / design_.width, 2 / design_.height);
}

void GlPainter::useFor(const Note& note) {
  if (drawsShape_) {
    use(shape_);
    const auto shape =
        std::find_if(clips_.rbegin(), clips_.rend(), [](const Clip& clip) { return !clip.shapeDone; });
    // Set for each drawing, since nested shapes share this program but may have different
    // thresholds.
    glUniform1f(shape_.threshold, shape->alphaThreshold);
    return;
  }
  if (!note.shader) return use(plain_);
  Shader::Data& shader = note.shader->data();
  // Linked at the first use in this context. A failure leaves program 0 with the context noted, so
  // it isn't tried again each frame and the plain program draws instead.
  if (shader.context != context_) {
    shader.context = context_;
    shader.program = link(shader.fragment).program;
  }
  if (!shader.program) return use(plain_);
  use({shader.program, glGetUniformLocation(shader.program, "view")});
  // Values are read now, not when the drawing was noted: a change made before end applies to all
  // of this frame's drawings with the shader.
  for (const auto& [name, value] : shader.uniforms) {
    const GLint place = glGetUniformLocation(shader.program, name.c_str());
    // The number of values chooses the type, float to vec4; other counts are left unset.
    switch (value.size()) {
      case 1:
        glUniform1fv(place, 1, value.data());
        break;
      case 2:
        glUniform2fv(place, 1, value.data());
        break;
      case 3:
        glUniform3fv(place, 1, value.data());
        break;
      case 4:
        glUniform4fv(place, 1, value.data());
        break;
      default:
        break;
    }
  }
}

}  // namespace engine
