using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Actors;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>
/// Speech bubbles over scene objects. Each speaker has its own queue; a phrase of higher priority interrupts the
/// current one, and the dead are silent. A bubble is placed inside the screen, as near to its speaker as possible, and covers
/// neither the HUD, other bubbles, the player, speakers nor characters with a visible name. It is hidden while its speaker is far
/// outside the screen.
/// </summary>
public sealed class SpeechController : ControllerBase, IUpdate, ILateUpdate
{
    /// <summary>Space between a bubble and the areas that it must not cover.</summary>
    const float Gap = 6;

    /// <summary>Space between a bubble and the edge of the screen.</summary>
    const float ScreenMargin = 12;

    /// <summary>Room for the player's and the target's health at the upper edge, in units of the HUD's canvas.</summary>
    const float TopMargin = 134;

    /// <summary>
    /// Room for the action buttons and the label of the use button's target at the lower edge, in units of the HUD's canvas. They
    /// are panels too, but between those alone the bubble of a running speaker would hop from gap to gap.
    /// </summary>
    const float BottomMargin = 182;

    /// <summary>Width and height in metres of the player and the speakers, which bubbles do not cover.</summary>
    static readonly Vector2 BodySize = new(1, 1.9f);

    /// <summary>Height of the chest above the feet while standing.</summary>
    const float ChestHeight = 1.2f;

    /// <summary>Per second. Slow enough to smooth out the bobbing of a walk.</summary>
    const float SinkRate = 4;

    /// <summary>A bubble appears while its speaker is less than this far outside the screen.</summary>
    const float EntryDistance = 100;

    /// <summary>A visible bubble is hidden at this distance. The difference keeps it from flickering.</summary>
    const float ExitDistance = 150;

    readonly List<Speech> speeches = [];
    readonly List<SpeechHudController> shown = [];
    readonly LabelSpace space = new();
    IReadOnlyCollection<CharacterController> characters = [];
    HudObstacles hudObstacles = null!;
    Canvas hudCanvas = null!;
    GameManager manager = null!;
    Camera camera = null!;
    Transform player = null!;

    readonly record struct SpeechItemInfo(NotifyHudType Type, NotifyHudPriority Priority, string Text, float Duration);

    sealed class Speech(Transform speaker, SpeechHudController hud, float height)
    {
        readonly CharacterController? character = speaker.Object.GetComponent<CharacterController>();

        float? sink;

        public Transform Speaker => speaker;

        public bool IsSpeakerDead => character is { Model.IsDead: true };

        public SpeechHudController Hud => hud;

        /// <summary>Metres by which the speaker is lower than a standing person, because it sits or is an animal.</summary>
        public float Sink => sink ?? 0;

        public List<SpeechItemInfo> Queue { get; } = [];

        public SpeechItemInfo? Current { get; set; }

        public double EndsAt { get; set; }

        /// <summary>Keeps the bubble above the speaker's head, also when it sits down.</summary>
        public void UpdateHeight(float deltaTime)
        {
            if (character?.CharacterContainer.HitTransfrom is { } chest && chest.Exists() && speaker.Object.Exists())
            {
                var goal = Math.Max(ChestHeight - (chest.Position.Y - speaker.Position.Y), 0);
                sink = float.Lerp(sink ?? goal, goal, Math.Min(deltaTime * SinkRate, 1));
            }
            hud.FollowUi.Height = height - Sink;
        }

        /// <summary>Names speakers that have a name label, because their bubble may have to stand above a neighbour's.</summary>
        public void Show(SpeechItemInfo phrase) =>
            hud.SetText(
                character?.CharacterContainer.TextName is { Enabled: true }
                    ? $"{character.DisplayName}: {phrase.Text}"
                    : phrase.Text,
                phrase.Type
            );
    }

    /// <param name="characters">Bubbles do not cover those whose name is visible.</param>
    /// <param name="hudCanvas">Holds the HUD's panels. On a wide screen it is larger than the bubbles' canvas.</param>
    public void Init(
        GameManager manager,
        Camera camera,
        Transform player,
        IReadOnlyCollection<CharacterController> characters,
        HudObstacles hudObstacles,
        Canvas hudCanvas
    )
    {
        (this.manager, this.camera, this.player) = (manager, camera, player);
        (this.characters, this.hudObstacles, this.hudCanvas) = (characters, hudObstacles, hudCanvas);
        CallInited();
    }

    /// <param name="offset">Height of the bubble in metres. Only a speaker's first phrase sets it.</param>
    /// <param name="isTermTranslate">True if the text is a term.</param>
    public void ShowSpeech(
        Transform target,
        NotifyHudType type,
        NotifyHudPriority priority,
        string text,
        float duration,
        float offset,
        bool isTermTranslate
    )
    {
        if (!InitedController || target.Object.GetComponent<CharacterController>() is { Model.IsDead: true })
            return;
        if (isTermTranslate)
            text = World.Texts.Translate(text);
        // Creatures that wake together pick from the same phrases.
        if (speeches.Exists(other => other.Speaker != target && other.Current?.Text == text))
            return;
        if (Find(target) is not { } speech)
        {
            var hud = manager.CacheManager.Take<SpeechHudController>(CacheType.Object, SpeechHudController.PoolKey);
            hud.Init(target, offset, camera);
            speeches.Add(speech = new Speech(target, hud, offset));
        }
        speech.Queue.Add(new(type, priority, text, duration));
        if (speech.Current is not { } current || current.Priority < priority)
            ShowNext(speech);
    }

    /// <summary>Silences a speaker and drops its waiting phrases.</summary>
    public void Cancel(Transform? target)
    {
        if (Find(target) is not { } speech)
            return;
        speech.Queue.Clear();
        ShowNext(speech);
    }

    public void Update()
    {
        for (var i = speeches.Count - 1; i >= 0; i--)
        {
            var speech = speeches[i];
            if (!speech.Speaker.Object.Exists())
            {
                speeches.RemoveAt(i);
                speech.Hud.Dispose();
            }
            else if (speech is { Current: not null, IsSpeakerDead: true })
                Cancel(speech.Speaker);
            else if (speech.Current is not null && World.Time.PlayNow >= speech.EndsAt)
                ShowNext(speech);
        }
    }

    public void LateUpdate()
    {
        shown.Clear();
        var edge = World.Interface.ScreenToWorld(World.Screen.Size).AsVector2();
        foreach (var speech in speeches)
        {
            var hud = speech.Hud;
            speech.UpdateHeight(World.Time.Delta);
            if (speech.Current is null && !hud.IsVisible)
                continue;
            // Its own late update comes after this one, and a slow frame moves it far.
            hud.FollowUi.LateUpdate();
            var head = hud.Transform.Position.AsVector2();
            var distance = Vector2.Distance(head, Vector2.Clamp(head, default, edge));
            hud.Fade(speech.Current is not null && distance < (hud.IsShow ? ExitDistance : EntryDistance));
            if (hud.IsVisible)
                shown.Add(hud);
        }
        if (shown.Count == 0)
            return;
        FindObstacles();
        shown.Sort(static (a, b) => a.RestArea.Min.Y.CompareTo(b.RestArea.Min.Y));
        var scale = hudCanvas.Transform.WorldScale.Y;
        var screen = new WidgetBox(
            new Vector2(ScreenMargin, BottomMargin) * scale,
            edge - new Vector2(ScreenMargin, TopMargin) * scale
        );
        foreach (var bubble in shown)
        {
            var rest = bubble.RestArea;
            var wanted = rest.Moved(
                Vector2.Max(screen.Min - rest.Min, default) + Vector2.Min(screen.Max - rest.Max, default)
            );
            var room = new WidgetBox(Vector2.Min(screen.Min, wanted.Min), Vector2.Max(screen.Max, wanted.Max));
            Vector2? last = bubble.Displacement == default ? null : bubble.Displacement + rest.Min - wanted.Min;
            var area = space.FindNearest(wanted, room, upwardCost: 1, downwardCost: 2, Gap, last);
            bubble.Shift(area.Min - rest.Min);
            space.Taken.Add(area);
        }
    }

    protected override void OnDispose()
    {
        foreach (var speech in speeches)
            speech.Hud.Dispose();
        speeches.Clear();
    }

    void FindObstacles()
    {
        space.Taken.Clear();
        space.Taken.Add(BodyArea(player, BodySize.Y));
        foreach (var speech in speeches)
            if (speech.Speaker != player)
                space.Taken.Add(BodyArea(speech.Speaker, BodySize.Y - speech.Sink));
        foreach (var character in characters)
            if (character.CharacterContainer.TextName is { IsOn: true } name)
            {
                var label = NameLabelController.AreaOf(name, camera);
                var feet = BodyArea(character.Transform, height: 0);
                space.Taken.Add(label);
                space.Taken.Add(new(feet.Min, feet.Max with { Y = label.Min.Y }));
            }
        hudObstacles.AddShownAreas(space.Taken);
    }

    WidgetBox BodyArea(Transform body, float height)
    {
        var side = camera.Transform.Right * (BodySize.X / 2);
        return new(ToInterface(body.Position - side), ToInterface(body.Position + side + Vector3.UnitY * height));
    }

    Vector2 ToInterface(Vector3 point) => World.Interface.FromScene(camera, point).AsVector2();

    Speech? Find(Transform? target) => speeches.Find(speech => speech.Speaker == target);

    /// <summary>Takes the earliest phrase that outranks the head of the queue, else the head.</summary>
    void ShowNext(Speech speech)
    {
        var queue = speech.Queue;
        if (queue.Count == 0)
        {
            speech.Current = null;
            return;
        }
        var index = Math.Max(queue.FindIndex(phrase => phrase.Priority > queue[0].Priority), 0);
        var next = queue[index];
        queue.RemoveAt(index);
        (speech.Current, speech.EndsAt) = (next, World.Time.PlayNow + next.Duration);
        speech.Show(next);
    }
}

/// <summary>One speaker's bubble.</summary>
public sealed class SpeechHudController : PooledTextController
{
    public const string PoolKey = "speech_hud";

    /// <summary>Distance of the tail's middle from the bubble's corners.</summary>
    const float TailMargin = 20;

    public FollowUi FollowUi { get; set; } = null!;

    public AlphaAnimation AlphaAnimation { get; set; } = null!;

    public NotifyColors Colors { get; set; }

    public bool IsShow { get; private set; }

    /// <summary>Also true while it fades out.</summary>
    public bool IsVisible => IsShow || Group.Alpha > 0;

    /// <summary>Points at the speaker from the bubble's lower edge.</summary>
    public RectTransform Tail { get; set; } = null!;

    /// <summary>From its place above the speaker's head.</summary>
    public Vector2 Displacement { get; private set; }

    /// <summary>The area of the bubble above its speaker's head.</summary>
    public WidgetBox RestArea => WidgetBox.Of(Root.Rect).Moved(-Displacement);

    /// <summary>Moves the bubble away from its place above the speaker's head.</summary>
    public void Shift(Vector2 displacement)
    {
        var scale = Transform.WorldScale.Y;
        Root.Rect.AnchoredPosition += (displacement - Displacement) / scale;
        Displacement = displacement;
        var reach = Math.Max(Root.Rect.Size.X / 2 - TailMargin, 0);
        Tail.AnchoredPosition = Tail.AnchoredPosition with { X = Math.Clamp(-displacement.X / scale, -reach, reach) };
        // High above its speaker, it would point at another character in between.
        Tail.Object.Active = displacement.Y / scale <= Root.Rect.Size.Y;
    }

    public void Init(Transform target, float offset, Camera camera)
    {
        FollowUi.Init(camera);
        FollowUi.Follow(target, offset);
    }

    public void SetText(string text, NotifyHudType type) => ShowText(text, Colors[type]);

    /// <summary>Fades in or out, unless it already does or has.</summary>
    public void Fade(bool show)
    {
        if (IsShow == show)
            return;
        if (!IsVisible)
            Shift(default);
        IsShow = show;
        AlphaAnimation.Stop();
        (AlphaAnimation.From, AlphaAnimation.To) = (Group.Alpha, show ? 1 : 0);
        AlphaAnimation.Play(false);
    }

    public override void Prepare()
    {
        IsShow = false;
        AlphaAnimation.Stop();
        FollowUi.Stop();
        Shift(default);
        base.Prepare();
    }
}
