/*
 * Parses an effect's JSON once and returns a Template whose callback builds a node from the values
 * read. The callback runs after Read has returned and the document is disposed, so it may only use
 * the locals, never the recipe. The nodes of one template share the same parts array.
 */
using System.Text.Json;

namespace Tiv;

/// <summary>Reads an effect from its file: shapes, model, sound and movement.</summary>
internal static class EffectFile
{
    public static Template Read(string path, byte[] file)
    {
        using var recipe = JsonDocument.Parse(file);
        // The only required property: GetProperty throws if it is missing, while the others fall
        // back to defaults. The spread fills the array here, while the document is still open.
        EffectPart[] parts =
            [.. recipe.RootElement.GetProperty("parts").EnumerateArray().Select(static part => EffectPart.Read(part, Color.Parse))];
        string sound = recipe.RootElement.TryGetProperty("sound", out JsonElement named) ? named.GetString()! : "";
        bool loops = recipe.RootElement.TryGetProperty("loops", out JsonElement endless) && endless.GetBoolean();
        float speed = recipe.RootElement.TryGetProperty("flies", out JsonElement flies) ? flies.GetSingle() : 0;
        float stays = recipe.RootElement.TryGetProperty("stays", out JsonElement seen) ? seen.GetSingle() : 0;
        bool overHead = recipe.RootElement.TryGetProperty("overHead", out JsonElement over) && over.GetBoolean();
        string model = recipe.RootElement.TryGetProperty("model", out JsonElement solid) ? solid.GetString()! : "";
        return new Template(parent =>
        {
            var node = new Node(path, parent);
            if (model.Length > 0)
            {
                Scenes.Assets?.Get<Template>(model)?.Create(node);
            }
            Effect effect = node.Add<Effect>();
            (effect.Parts, effect.Loops) = (parts, loops);
            if (sound.Length > 0)
            {
                node.Add<CSoundAdopter>().m_strSoundPath = sound;
            }
            // Only flying effects use "stays": with "stays" 3 and no "flies", speed is 0, no
            // CMoveFx is added and the 3 has no effect.
            if (speed > 0)
            {
                CMoveFx projectile = node.Add<CMoveFx>();
                projectile.m_fMoveSpeed = speed;
                projectile.m_fDeleteTime = stays;
                projectile.m_eProjectileType = CMoveFx.EProjectileType.e_PT_Guide;
            }
            if (overHead)
            {
                node.Add<CParentTopFX>();
            }
            return node;
        });
    }
}
