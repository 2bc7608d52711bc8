#pragma once

#include "platform/math/AnimationCurve.h"
#include "platform/math/Random.h"
#include "platform/render/Mesh.h"
#include "platform/render/Renderer.h"

// Where particles start, around their object and in its directions.
enum class ParticleShape {
    Point,  // flying along z
    Cone,   // from a disc of the radius, away from it within the angle
    Sphere, // outwards
    Box     // flying along z
};
REFLECT_ENUM(ParticleShape, Point, Cone, Sphere, Box);

// Each particle draws its own value from between the two.
struct ParticleRange {
    float min = 0;
    float max = 0;

    REFLECT(ParticleRange, min, max);
};
struct ParticleColorRange {
    Color min = Color::White;
    Color max = Color::White;

    REFLECT(ParticleColorRange, min, max);
};

struct ParticleBurst {
    float time = 0;
    int count = 0;

    REFLECT(ParticleBurst, time, count);
};

struct ParticleSettings {
    float duration = 5;
    bool loops = true;
    bool playsOnWake = true;

    ParticleRange lifetime{1, 1};
    ParticleRange speed{1, 1};
    ParticleRange size{0.1f, 0.1f};
    ParticleRange rotation{0, 0}; // degrees
    ParticleRange spin{0, 0};     // degrees per second
    ParticleColorRange color;

    bool emits = true;
    ParticleRange rateOverTime{10, 10}; // per second
    ParticleRange rateOverDistance{0, 0}; // per metre that the object moves
    std::vector<ParticleBurst> bursts;
    int maxCount = 500;

    ParticleShape shape = ParticleShape::Cone;
    float radius = 0.1f;
    float angle = 25;
    Vector3 boxSize{1, 1, 1};

    Vector3 force{0, 0, 0}; // metres per second squared, in the world
    float drag = 0;         // the share of its speed that a particle loses per second
    // Factors over a particle's life, from 0 to 1. Without keys it stays as it is.
    AnimationCurve sizeOverLife;
    AnimationCurve alphaOverLife;

    bool movesWithObject = false;
    // Its top points where it flies, and it is this many times as long as wide; 0 always faces the camera upright.
    float stretch = 0;

    REFLECT(ParticleSettings, duration, loops, playsOnWake, lifetime, speed, size, rotation, spin, color, emits,
            rateOverTime, rateOverDistance, bursts, maxCount, shape, radius, angle, boxSize, force, drag, sizeOverLife,
            alphaOverLife, movesWithObject, stretch);
};

// Many small pictures that fly and fade: sparks, confetti, grass.
class ParticleSystem final : public Renderer {
public:
    // Changes hold for the particles that start from then on.
    ParticleSettings& Settings() { return settings; }

    void Play();
    // Those that fly go on.
    void Stop() { isPlaying = false; }
    void Clear() { particles.clear(); }
    void Emit(int count);
    bool IsPlaying() const { return isPlaying; }
    int ParticleCount() const { return int(particles.size()); }

    Bounds GetBounds() const override;

protected:
    void HandleEnable() override;
    void HandleUpdate() override;
    void AddTo(DrawList& list) override;

private:
    struct Particle {
        Vector3 position;
        Vector3 velocity;
        Color color;
        float size;
        float rotation;
        float spin;
        float age;
        float lifetime;
    };

    void EmitOverTime(float delta);
    void FillMesh(const Quaternion& facing);

    ParticleSettings settings;
    std::vector<Particle> particles;
    bool isPlaying = false;
    float time = 0;
    float owed = 0; // parts of particles that are due
    Vector3 lastPosition;
    Mesh mesh;
    std::vector<Vector3> positions;
    std::vector<Vector2> uvs;
    std::vector<Color32> colors;
    std::vector<int> indices;

    REFLECTED(ParticleSystem);
};
