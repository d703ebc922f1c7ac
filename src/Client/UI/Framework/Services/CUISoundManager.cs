namespace Tiv;

/// <summary>Sounds of the windows: clicks, notices and alarms. They follow the volumes that the player has set.</summary>
[Lasts(Life.Program)]
internal sealed class CUISoundManager : MonoSingleton<CUISoundManager>
{
    private static readonly string[] s_clips =
    [
        "UI_Click", "UI_QuestStart", "UI_QuestDone", "UI_Equip", "UI_Unequip", "UI_Notice", "UI_Open",
        "Alarm_Potion", "Alarm_Health", "Alarm_Bag", "Alarm_Attack_1", "Alarm_Match", "Alarm_Attack_2", "Alarm_Attack_3", "Alarm_Attack_4",
    ];

    private readonly Dictionary<uint, (SoundSource Source, float Share, int Frame)> m_dicAudioSource = [];
    private SoundSource m_AudioSource = null!;
    private SoundSource m_AlretAudioSource = null!;
    private uint m_nAudioIndex;

    public enum ESoundType
    {
        None = -1,
        BTTN_CLK, Qusest_Start, Quest_Success, Equip_Use, Equip_Drop, Alram_Default, Open_Dialog,
        AlramPotionNum, AlramStamina, AlramInventoryNum, AlramPk, AlarmBossDungeonMatch, AlramPk_2, AlramPk_3, AlramPk_4,
    }

    public static void Play(ESoundType type, bool alarm)
    {
        if (type == ESoundType.None || (alarm ? COption.AlertsHeard : COption.EffectsHeard) == 0 || Clip(type) is not { } sound)
        {
            return;
        }
        if (alarm)
        {
            s_Instance.m_AlretAudioSource.PlayOnce(sound, COption.AlertsHeard);
        }
        else
        {
            s_Instance.m_AudioSource.PlayOnce(sound, COption.EffectsHeard);
        }
    }

    /// <summary>Plays a sound and returns its number, with which it can be stopped; 0 if no sound is played.</summary>
    public static uint Play(string path, bool loop, float volume = 1) =>
        COption.SoundFX && Scenes.Assets?.Get<Sound>(CResManager.OneTake(path)) is { } sound
            ? s_Instance.PlaySound(sound, loop, volume)
            : 0;

    /// <summary>Length of a sound in seconds; 0 for an unknown number.</summary>
    public static float Length(uint key) =>
        s_Instance.m_dicAudioSource.TryGetValue(key, out (SoundSource Source, float, int) sound) ? sound.Source.Sound!.Length : 0;

    public static void Stop(uint key)
    {
        if (HasInstance && s_Instance.m_dicAudioSource.TryGetValue(key, out (SoundSource Source, float, int) sound))
        {
            sound.Source.Stop();
        }
    }

    protected override void Init()
    {
        base.Init();
        m_AudioSource = Node.Add<SoundSource>();
        m_AlretAudioSource = Node.Add<SoundSource>();
        m_AlretAudioSource.Part = SoundPart.Alarms;
        Effect.Seen.Add(static kind => Play($"Sound/UISound/Effect_{kind}", loop: false)); // not all kinds of effects have a sound
        COption.Changed.Add(() =>
        {
            foreach ((SoundSource source, float share, _) in m_dicAudioSource.Values)
            {
                source.Volume = COption.EffectsHeard * share;
            }
        });
    }

    private static Sound? Clip(ESoundType type) => Scenes.Assets?.Get<Sound>($"Sound/UISound/{s_clips[(int)type]}");

    /// <summary>Plays a sound. If the same sound has already started in this frame, it isn't played twice: it would only be louder.</summary>
    private uint PlaySound(Sound sound, bool loop, float share)
    {
        uint same = m_dicAudioSource.FirstOrDefault(entry => entry.Value.Frame == Clock.Frame
            && entry.Value.Source is { Playing: true } source
            && source.Sound == sound).Key;
        if (same > 0)
        {
            return same;
        }
        (uint key, (SoundSource? source, _, _)) = m_dicAudioSource.FirstOrDefault(static entry => !entry.Value.Source.Playing);
        m_dicAudioSource.Remove(key); // the old number is no longer valid, so that it can't stop the new sound
        source ??= Node.Add<SoundSource>();
        m_dicAudioSource.Add(key = ++m_nAudioIndex, (source, share, Clock.Frame));
        source.Sound = sound;
        source.Loops = loop;
        source.Volume = COption.EffectsHeard * share;
        source.Play();
        return key;
    }
}
