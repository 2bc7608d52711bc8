#include "platform/render/ParticleSystem.h"

#include "platform/render/Camera.h"
#include "platform/render/inside/DrawList.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "platform/scene/Transform.h"

DESCRIBE(ParticleSystem) { type.Base<Renderer>().PrivateField("settings", &ParticleSystem::settings); }

namespace {

// A generator of their own: what is seen must not change what others draw.
Random& Draws() {
    static Random draws(1);
    return draws;
}

float Draw(const ParticleRange& range) { return Draws().Range(range.min, range.max); }

Vector3 RandomDirection() {
    Random& random = Draws();
    const float height = random.Range(-1.0f, 1.0f);
    const float turn = random.Range(0.0f, 2 * Pi);
    const float width = std::sqrt(1 - height * height);
    return {width * std::cos(turn), height, width * std::sin(turn)};
}

// Where it starts and where it flies to, seen from its object.
Ray Start(const ParticleSettings& settings) {
    Random& random = Draws();
    switch (settings.shape) {
        case ParticleShape::Point: break;
        case ParticleShape::Cone: {
            const float turn = random.Range(0.0f, 2 * Pi);
            const float share = std::sqrt(random.Range(0.0f, 1.0f));
            const Vector3 side{std::cos(turn), std::sin(turn), 0};
            const float lean = settings.angle * DegreesToRadians * share;
            return {side * (settings.radius * share), side * std::sin(lean) + Vector3::Forward * std::cos(lean)};
        }
        case ParticleShape::Sphere: {
            const Vector3 direction = RandomDirection();
            return {direction * (settings.radius * std::cbrt(random.Range(0.0f, 1.0f))), direction};
        }
        case ParticleShape::Box: {
            const auto side = [&random](float length) { return random.Range(-0.5f, 0.5f) * length; };
            return {{side(settings.boxSize.x), side(settings.boxSize.y), side(settings.boxSize.z)}, Vector3::Forward};
        }
    }
    return {Vector3::Zero, Vector3::Forward};
}

} // namespace

void ParticleSystem::HandleEnable() {
    Renderer::HandleEnable();
    if (settings.playsOnWake)
        Play();
}

void ParticleSystem::Play() {
    isPlaying = true;
    time = 0;
    owed = 0;
    lastPosition = GetTransform().Position();
}

void ParticleSystem::HandleUpdate() {
    const float delta = Time::Delta();
    for (Particle& particle : particles) {
        particle.age += delta;
        particle.velocity = (particle.velocity + settings.force * delta) * std::max(1 - settings.drag * delta, 0.0f);
        particle.position += particle.velocity * delta;
        particle.rotation += particle.spin * delta;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (isPlaying)
        EmitOverTime(delta);
}

void ParticleSystem::EmitOverTime(float delta) {
    const Vector3 position = GetTransform().Position();
    const float way = Distance(position, lastPosition);
    lastPosition = position;
    const float previous = time;
    time += delta;
    if (settings.emits) {
        owed += Draw(settings.rateOverTime) * delta + Draw(settings.rateOverDistance) * way;
        const int due = int(owed);
        owed -= float(due);
        Emit(due);
        for (const ParticleBurst& burst : settings.bursts)
            if (burst.time >= previous && burst.time < time)
                Emit(burst.count);
    }
    if (time < settings.duration)
        return;
    time = 0;
    isPlaying = settings.loops;
}

void ParticleSystem::Emit(int count) {
    const Matrix4x4 toParticles = settings.movesWithObject ? Matrix4x4::Identity : GetTransform().LocalToWorld();
    count = std::min(count, settings.maxCount - ParticleCount());
    for (int i = 0; i < count; ++i) {
        const Ray start = Start(settings);
        particles.push_back({
            .position = toParticles.TransformPoint(start.origin),
            .velocity = Normalized(toParticles.TransformDirection(start.direction)) * Draw(settings.speed),
            .color = Lerp(settings.color.min, settings.color.max, Draws().Range(0.0f, 1.0f)),
            .size = Draw(settings.size),
            .rotation = Draw(settings.rotation),
            .spin = Draw(settings.spin),
            .age = 0,
            .lifetime = Draw(settings.lifetime),
        });
    }
}

Bounds ParticleSystem::GetBounds() const {
    if (particles.empty())
        return {GetTransform().Position(), {}};
    Bounds bounds{particles.front().position, {}};
    float largest = 0;
    for (const Particle& particle : particles) {
        bounds.Encapsulate(particle.position);
        largest = std::max(largest, particle.size * std::max(settings.stretch, 1.0f));
    }
    bounds.extents += Vector3::One * largest;
    return settings.movesWithObject ? Transformed(bounds, GetTransform().LocalToWorld()) : bounds;
}

void ParticleSystem::AddTo(DrawList& list) {
    if (particles.empty() || !list.Sees(GetBounds(), Matrix4x4::Identity))
        return;
    const Quaternion camera = Camera::Current()->GetTransform().Rotation();
    FillMesh(settings.movesWithObject ? Inverse(GetTransform().Rotation()) * camera : camera);
    list.Add(*this, mesh, 0, DrawnMaterial(0),
             settings.movesWithObject ? GetTransform().LocalToWorld() : Matrix4x4::Identity);
}

void ParticleSystem::FillMesh(const Quaternion& facing) {
    const Vector3 right = facing * Vector3::Right;
    const Vector3 up = facing * Vector3::Up;
    const Vector3 forward = facing * Vector3::Forward;
    positions.clear();
    colors.clear();
    for (const Particle& particle : particles) {
        const float life = particle.age / particle.lifetime;
        const bool hasSizes = !settings.sizeOverLife.Keys().empty();
        const float half = particle.size / 2 * (hasSizes ? settings.sizeOverLife.Evaluate(life) : 1);
        Vector3 across;
        Vector3 along;
        if (settings.stretch > 0) {
            along = Normalized(particle.velocity - forward * Dot(particle.velocity, forward));
            across = Cross(along, forward) * half;
            along *= half * settings.stretch;
        } else {
            const float turn = particle.rotation * DegreesToRadians;
            across = (right * std::cos(turn) + up * std::sin(turn)) * half;
            along = (up * std::cos(turn) - right * std::sin(turn)) * half;
        }
        const Vector3& middle = particle.position;
        positions.insert(positions.end(), {middle - across - along, middle - across + along, middle + across + along,
                                           middle + across - along});
        Color color = particle.color;
        if (!settings.alphaOverLife.Keys().empty())
            color.a *= settings.alphaOverLife.Evaluate(life);
        colors.insert(colors.end(), 4, ToColor32(color));
    }
    for (int first = int(uvs.size()); first < int(positions.size()); first += 4) {
        uvs.insert(uvs.end(), {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    if (std::ssize(positions) != mesh.VertexCount()) {
        mesh.SetUV1(uvs);
        mesh.SetIndices(std::span(indices).first(positions.size() / 4 * 6));
    }
    mesh.SetPositions(positions);
    mesh.SetColors(colors);
}
