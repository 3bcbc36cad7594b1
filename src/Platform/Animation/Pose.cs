/*
 * Holds one sampled frame of a machine in two arrays, indexed like the machine's Parts and Curves.
 * Sample overwrites the whole pose from a clip, Blend mixes another pose into it in place, and
 * WriteCurves copies the curves out. Poses that are copied or blended must come from the same
 * machine, since slots are matched by index alone.
 */
namespace Emberhold.Platform.Animation;

/// <summary>A snapshot of all parts and curves of a machine.</summary>
sealed class Pose(AnimatorMachine machine)
{
    readonly float[] curves = new float[machine.Curves.Count];

    public PartPose[] Parts { get; } = new PartPose[machine.Parts.Count];

    public void Reset()
    {
        Array.Fill(Parts, PartPose.Rest);
        Array.Clear(curves);
    }

    public void Sample(AnimatorMachine.BoundClip clip, float time)
    {
        // Parts and curves that the clip doesn't animate would otherwise keep values from the
        // previous sample.
        Reset();
        var normalizedTime = clip.Clip.WrapTime(time);
        clip.Clip.Sample(normalizedTime, clip.Parts, Parts);
        for (var i = 0; i < clip.Curves.Length; i++)
            curves[clip.Curves[i]] = clip.Clip.Curves[i].Curve.Evaluate(normalizedTime);
    }

    public void CopyFrom(Pose other)
    {
        other.Parts.CopyTo(Parts, 0);
        other.curves.CopyTo(curves, 0);
    }

    /// <summary>Interpolates towards the other pose, optionally for the masked parts only.</summary>
    public void Blend(Pose other, float weight, HashSet<int>? mask = null)
    {
        for (var i = 0; i < Parts.Length; i++)
            if (mask is null || mask.Contains(i))
                Parts[i] = PartPose.Blend(Parts[i], other.Parts[i], weight);
        // The mask holds part indices, so curves blend in full even when it is set.
        for (var i = 0; i < curves.Length; i++)
            curves[i] += (other.curves[i] - curves[i]) * weight;
    }

    public void WriteCurves(double[] values)
    {
        for (var i = 0; i < curves.Length; i++)
            values[machine.Curves[i]] = curves[i];
    }
}
