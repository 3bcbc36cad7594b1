using System.Numerics;
using System.Runtime.InteropServices;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Scenes;

namespace Emberhold.Platform.Drawing;

/// <summary>Particle emitter. By default it starts playing when enabled.</summary>
public sealed class Particles : Renderer, ILateUpdate
{
    readonly List<Particle> particles = [];
    Bounds bounds;
    float time;
    float due;

    struct Particle
    {
        public Vector3 Position;
        public Vector3 Velocity;
        public float Age;
        public float Life;
        public float Size;
        public float Angle;
        public float Spin;

        /// <summary>Per-particle random value.</summary>
        public float Seed;
    }

    public Particles() => CastsShadow = false;

    public Particles(ParticleLook look)
        : this() => Look = look;

    public ParticleLook? Look
    {
        get;
        set
        {
            field = value;
            Duration = value?.Duration ?? 0;
            SetMaterials(value is null ? [] : [value.Material]);
        }
    }

    public bool PlayOnEnable { get; set; } = true;

    /// <summary>Emission time in seconds, per loop.</summary>
    public float Duration { get; set; }

    /// <summary>When false, playback continues without emitting.</summary>
    public bool Emits { get; set; } = true;

    public float RateFactor { get; set; } = 1;

    public float SpeedFactor { get; set; } = 1;

    /// <summary>Scales the emission box.</summary>
    public float AreaFactor { get; set; } = 1;

    /// <summary>Time scale; 0.5 is slow motion.</summary>
    public float SimulationSpeed { get; set; } = 1;

    public bool IsPlaying { get; private set; }

    /// <summary>True while playing or while particles remain.</summary>
    public bool IsAlive => IsPlaying || particles.Count > 0;

    public int Count => particles.Count;

    public override Bounds Bounds => bounds;

    internal override Mesh? Shape => Look?.Mesh;

    internal override bool Streams => true;

    /// <summary>Restarts playback, by default including child emitters.</summary>
    public void Play(bool withChildren = true)
    {
        if (withChildren)
            foreach (var part in Object.GetComponentsInChildren<Particles>())
                part.Play(withChildren: false);
        else
        {
            (IsPlaying, time, due) = (true, 0, 0);
            if (Look is { Prewarm: true } look && particles.Count == 0 && World.Graphics.IsOpen)
                for (var passed = 0f; passed < look.Life.Max; passed += 0.1f)
                    Advance(look, 0.1f);
        }
    }

    /// <summary>Stops emitting; live particles continue.</summary>
    public void Stop(bool withChildren = true)
    {
        IsPlaying = false;
        if (withChildren)
            foreach (var part in Object.GetComponentsInChildren<Particles>(includeInactive: true))
                part.IsPlaying = false;
    }

    public void LateUpdate()
    {
        if (Look is { } look && IsAlive)
            Advance(look, World.Time.Delta * SimulationSpeed);
    }

    internal override void Write(InstanceStream stream)
    {
        if (Look is not { } look)
            return;
        var toWorld = look.IsLocalSpace ? Transform.LocalToWorld : Matrix4x4.Identity;
        foreach (ref var particle in CollectionsMarshal.AsSpan(particles))
        {
            if (look.IsWeather && World.Graphics.IsSheltered(stream.Eye, particle.Position))
                continue;
            var part = particle.Age / particle.Life;
            var size = particle.Size * (look.Growth?.Evaluate(part) ?? 1);
            var matrix =
                look.Stretch > 0
                    ? Stretched(particle, size, look.Stretch, stream.Forward)
                    : Rotated(particle, size, look, stream.Facing);
            matrix.Translation = particle.Position;
            stream.Add(new Instance(matrix * toWorld, (look.Colors?.Evaluate(part) ?? Color.White) * Tint));
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (PlayOnEnable)
            Play(withChildren: false);
    }

    protected override void OnDisabled()
    {
        IsPlaying = false;
        particles.Clear();
        base.OnDisabled();
    }

    void Advance(ParticleLook look, float seconds)
    {
        // Without a window only the clock advances.
        if (World.Graphics.IsOpen)
        {
            Move(look, seconds);
            if (IsPlaying && Emits)
                Emit(look, seconds);
            UpdateBounds(look);
        }
        time += seconds;
        if (!IsPlaying || time < Duration)
            return;
        if (look.Loops)
            time -= Duration;
        else
            IsPlaying = false;
    }

    void Emit(ParticleLook look, float seconds)
    {
        due += look.Rate * RateFactor * seconds;
        for (; due >= 1; due--)
            Spawn(look);
        foreach (var burst in look.Bursts)
            if (burst.Time >= time && burst.Time < time + seconds)
                for (var i = 0; i < burst.Count; i++)
                    Spawn(look);
    }

    void Spawn(ParticleLook look)
    {
        if (particles.Count >= look.MaxParticles)
            return;
        var random = RandomSource.Cosmetic;
        var spot = new Vector3(random.Range(-1f, 1f), random.Range(-1f, 1f), random.Range(-1f, 1f));
        var position = spot * look.Area * AreaFactor;
        // Uniform over a spherical cap: sample the height rather than the angle.
        var up = random.Range(MathF.Cos(look.Spread * MathF.PI / 180), 1f);
        var (sin, cos) = MathF.SinCos(random.Range(0, MathF.Tau));
        var across = MathF.Sqrt(Math.Max(0, 1 - up * up));
        var velocity = new Vector3(across * sin, up, across * cos) * look.Speed.Sample() * SpeedFactor;
        if (!look.IsLocalSpace)
        {
            position = Transform.PointToWorld(position);
            velocity = Transform.DirectionToWorld(velocity);
        }
        particles.Add(
            new Particle
            {
                Position = position,
                Velocity = velocity,
                Life = Math.Max(look.Life.Sample(), 0.01f),
                Size = look.Size.Sample() * (look.IsLocalSpace ? 1 : Transform.WorldScale.X),
                Angle = random.Range(0, MathF.Tau),
                Spin = look.Spin.Sample() * MathF.PI / 180,
                Seed = random.Value,
            }
        );
    }

    void Move(ParticleLook look, float seconds)
    {
        var wind = World.Graphics.Wind * look.WindFactor;
        var damping = MathF.Exp(-look.Drag * seconds);
        var all = CollectionsMarshal.AsSpan(particles);
        var kept = 0;
        foreach (ref var particle in all)
        {
            particle.Age += seconds;
            if (particle.Age >= particle.Life)
                continue;
            particle.Velocity = particle.Velocity * damping + look.Acceleration * seconds;
            var velocity = particle.Velocity + wind;
            if (look.Turbulence > 0)
            {
                var phase = particle.Seed * 40 + particle.Age * 2.3f;
                velocity += new Vector3(MathF.Sin(phase), 0, MathF.Cos(phase * 0.83f)) * look.Turbulence;
            }
            particle.Position += velocity * seconds;
            particle.Angle += particle.Spin * seconds;
            all[kept++] = particle;
        }
        particles.RemoveRange(kept, particles.Count - kept);
    }

    void UpdateBounds(ParticleLook look)
    {
        var all = CollectionsMarshal.AsSpan(particles);
        var here = look.IsLocalSpace ? Vector3.Zero : Transform.Position;
        var (min, max) = (here, here);
        foreach (ref var particle in all)
        {
            min = Vector3.Min(min, particle.Position);
            max = Vector3.Max(max, particle.Position);
        }
        bounds = Bounds.Between(min, max).Expanded(look.Size.Max);
        if (look.IsLocalSpace)
            bounds = bounds.Transformed(Transform.LocalToWorld);
        OnTransformChanged();
    }

    static Matrix4x4 Rotated(in Particle particle, float size, ParticleLook look, Quaternion facing)
    {
        // Billboards spin in their plane; meshes tumble about a random axis or stay upright.
        var axis =
            look.FacesCamera ? Vector3.UnitZ
            : look.IsUpright ? Vector3.UnitY
            : Vector3.Normalize(new Vector3(particle.Seed - 0.5f, 0.6f, MathF.Sin(particle.Seed * 50)));
        var rotation = Quaternion.CreateFromAxisAngle(axis, particle.Angle);
        return Matrix4x4.CreateScale(size)
            * Matrix4x4.CreateFromQuaternion(look.FacesCamera ? facing * rotation : rotation);
    }

    static Matrix4x4 Stretched(in Particle particle, float size, float stretch, Vector3 forward)
    {
        var velocity = particle.Velocity;
        var speed = velocity.Length();
        if (speed < 1e-4f)
            return Matrix4x4.CreateScale(size);
        var along = velocity / speed;
        var across = Vector3.Cross(along, forward);
        across = across.LengthSquared() > 1e-6f ? Vector3.Normalize(across) : Vector3.UnitX;
        var deep = Vector3.Cross(across, along);
        var length = size + speed * stretch;
        return new Matrix4x4(
            across.X * size,
            across.Y * size,
            across.Z * size,
            0,
            along.X * length,
            along.Y * length,
            along.Z * length,
            0,
            deep.X * size,
            deep.Y * size,
            deep.Z * size,
            0,
            0,
            0,
            0,
            1
        );
    }
}
