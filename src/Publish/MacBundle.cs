/*
 * Fills the version into a fixed property list and returns it as UTF-8 bytes, which the publishing
 * program packs as Info.plist.
 */
using System.Text;

namespace Tiv.Publish;

/// <summary>Writes the file in which macOS looks up what kind of program this is.</summary>
internal static class MacBundle
{
    /// <summary>
    /// The executable and icon names must match the packed files "tiv" and "tiv.icns". The version
    /// is inserted as it stands, so it mustn't contain XML signs such as "&lt;".
    /// </summary>
    public static byte[] Describe(string version) => Encoding.UTF8.GetBytes($"""
        <?xml version="1.0" encoding="UTF-8"?>
        <!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
        <plist version="1.0">
        <dict>
            <key>CFBundleExecutable</key><string>tiv</string>
            <key>CFBundleIconFile</key><string>tiv</string>
            <key>CFBundleIdentifier</key><string>tiv</string>
            <key>CFBundleName</key><string>Tiv</string>
            <key>CFBundlePackageType</key><string>APPL</string>
            <key>CFBundleShortVersionString</key><string>{version}</string>
            <key>CFBundleVersion</key><string>{version}</string>
            <key>LSMinimumSystemVersion</key><string>14.0</string>
            <key>NSHighResolutionCapable</key><true/>
        </dict>
        </plist>
        """);
}
