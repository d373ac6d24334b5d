#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/gl_textures.h"
#include "engine/draw/painter.h"
#include "engine/draw/screen.h"
#include "engine/draw/shader.h"

namespace engine {

// Draws with OpenGL ES 2. It only notes what it is asked to draw; end() uploads all corners at
// once and then replays the notes. Belongs to one GL context, which must be current.
class GlPainter final : public Painter {
 public:
  GlPainter();
  ~GlPainter() override;

  // False when the GL cannot compile the plain look: then nothing can be drawn.
  bool isUsable() const { return plain_.program != 0; }
  bool isContextLost() const;
  void begin(Size design, const Rect& pixels);  // the part of the window that shows the stage
  void end();
  Screen::Statistics statistics() const { return statistics_; }

  void quad(const Texture* texture, const std::array<Vertex, 4>& corners, Blend blend) override;
  void triangles(const Texture* texture, std::span<const Vertex> vertices, Blend blend) override;
  void pushShader(const Shader* shader) override { shaders_.emplace_back(shader); }
  void popShader() override { shaders_.pop_back(); }
  void beginClip(bool inverted, float alphaThreshold) override;
  void beginClipped() override;
  void endClip() override { note({.kind = Kind::endClip}); }
  void pushRect(const Rect& world) override;
  void popRect() override;

 private:
  struct Corner {
    Vec2 position;
    Vec2 texture;
    Color color;  // with its alpha multiplied in
  };
  struct Pixels {
    int x, y, width, height;
  };
  enum class Kind : uint8_t { draw, beginClip, beginClipped, endClip, scissor };
  struct Note {
    Kind kind = Kind::draw;
    bool inverted = false;
    float alphaThreshold = 0;
    Pixels scissor{};
    // Of what is drawn: indices count from the corner at base.
    unsigned texture = 0;
    Held<const Shader> shader{};
    size_t base = 0;
    size_t firstIndex = 0;
    size_t indices = 0;
  };
  struct Program {
    unsigned program = 0;
    int view = -1;
    int threshold = -1;
  };
  // A clip level has a bit of the stencil buffer; its shape sets or, inverted, clears it.
  struct Clip {
    bool inverted = false;
    bool shapeDone = false;
    float alphaThreshold = 0;
  };

  void note(Note note) { notes_.push_back(std::move(note)); }
  Note& noteFor(const GpuCopy& copy, size_t corners);
  void addCorner(const GpuCopy& copy, const Vertex& vertex, Blend blend);

  Program link(const std::string& fragment) const;
  void deletePrograms() const;
  void use(const Program& program);
  void useFor(const Note& note);
  void replay();
  void applyClips();

  const unsigned context_;
  GlTextures textures_;
  Held<Texture> white_;
  Program plain_;
  Program shape_;
  unsigned buffers_[2] = {0, 0};

  Size design_;
  Pixels whole_{};
  std::vector<Corner> corners_;
  std::vector<uint16_t> indices_;
  std::vector<Note> notes_;
  std::vector<Held<const Shader>> shaders_;
  std::vector<Pixels> scissors_;
  int openShapes_ = 0;  // clips whose shape is being noted: there, what is transparent counts too

  // While replaying
  std::vector<Clip> clips_;
  bool drawsShape_ = false;
  unsigned used_ = 0;
  Screen::Statistics statistics_;
};

}  // namespace engine
